#include "events/popups/HotTimeRoulette.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"
#include <numbers>

COMPONENT(HotTimeRoulette);

namespace {
constexpr const char* ROULETTE_START_KEY = "Roulette_start";
constexpr float SLOT_ANGLE = 45, SHORTEST_SPIN = 3;
} // namespace

void HotTimeRoulette::Fields(FieldList& f)
{
    f("_animator", _animator)("_spinBtn", _spinBtn)("_slots", _slots)("_icons", _icons)("_counts", _counts);
    f("_slotSprite", _slotSprite)("_jackpotSlot", _jackpotSlot)("_jackpotIcon", _jackpotIcon);
    f("_spinSpeed", _spinSpeed)("_pivot", _pivot)("_character", _character);
}

void HotTimeRoulette::OnStart()
{
    _character->Marked.Add(this, &HotTimeRoulette::OnCharacterEvent);
}

void HotTimeRoulette::Init(Callback<> inCallbackSpin, int inEventId)
{
    _callbackSpin.Clear();
    _callbackSpin.Add(inCallbackSpin);
    Reset(inEventId);
}

void HotTimeRoulette::Reset(int inEventId)
{
    _itemIds.clear();
    for (const auto* reward :
         Statics::Instance().roulette_reward.All([=](auto& inRow) { return inRow.event_id == inEventId; })) {
        const size_t slot = _itemIds.size();
        _itemIds.push_back(reward->item_ids);
        if (slot >= _slots.size())
            continue;
        const auto items = ItemIdsData::ParseItemIDs(reward->item_ids);
        const bool isJackpot = items.size() > 1;
        _slots[slot]->SetSprite(isJackpot ? _jackpotSlot : _slotSprite[slot % 2]);
        _icons[slot]->SetSprite(isJackpot ? _jackpotIcon
                                          : Sprite::Load("Textures/CommonReward/" + reward->icon));
        _counts[slot]->SetText(isJackpot ? "" : std::to_string(items[0].item_count));
    }
}

void HotTimeRoulette::Enter()
{
    _animator->Play("Create_1");
    _character->SetAnimation("create1", false);
    _character->AddAnimation("idle1", true);
    _character->Advance(0);
}

void HotTimeRoulette::SetButtonOn(bool inIsOn)
{
    _spinBtn[0]->SetActive(inIsOn);
    _spinBtn[1]->SetActive(!inIsOn);
}

// ---- Turning

void HotTimeRoulette::Spin(int inEventId)
{
    Reset(inEventId);
    SetButtonOn(false);
    _co_spin.Stop();
    _spin = true;
    _character->SetAnimation("start1", false);
    _character->AddAnimation("idle1", true);
}

void HotTimeRoulette::OnCharacterEvent(const std::string& inEvent)
{
    if (inEvent != ROULETTE_START_KEY)
        return;
    _co_spin = StartRoutine(Co_Spin());
    SoundManager::Instance().Play("UI_Roulette_Slap", "sfx_ui");
}

Routine HotTimeRoulette::Co_Spin()
{
    _animator->Play("Idle_2");
    _ticks = SoundManager::Instance().Play("UI_Roulette_Roll", "sfx_ui");
    Transform& wheel = _pivot->transform();
    for (float elapsed = 0;;) {
        const float angle = wheel.LocalAngles().z + _spinSpeed * Clock::Delta();
        wheel.SetLocalAngle(angle - 360 * std::floor(angle / 360));
        if ((elapsed += Clock::Delta()) > SHORTEST_SPIN)
            _spin = false;
        co_await NextFrame{};
    }
}

// ---- Coming to rest

void HotTimeRoulette::Stop(const std::string& inItemIds)
{
    StartRoutine(Co_Stop(inItemIds));
}

Routine HotTimeRoulette::Co_Stop(std::string inItemIds)
{
    co_await Until([this] { return !_spin; });
    Transform& wheel = _pivot->transform();
    const float angle = Random::Float(-5, 5) + float(SlotOf(inItemIds) - 1) * SLOT_ANGLE;
    // Now and then it runs up against the next peg, which pushes it back.
    const float beyond = Random::Int(0, 5) == 0 ? 15 : 0, target = angle - (beyond > 0 ? 720 : 1080);
    const float way = target - beyond - wheel.LocalAngles().z;
    _animator->Play("Idle_3");
    const RoutineHandle slowing = StartRoutine(Co_SlowTicks());
    // It slows down from the speed at which it turns, and turns on until the tween moves it.
    Tween landing = Tween::Spin(wheel, target - beyond, std::numbers::pi_v<float> / 2 * way / _spinSpeed)
                        .SetEase(EEase::OUT_SINE);
    co_await NextFrame{};
    _co_spin.Stop();
    co_await landing;
    if (beyond > 0)
        co_await Tween::Spin(wheel, target, 0.8f).SetEase(EEase::IN_OUT_SINE);
    wheel.SetLocalAngle(angle);
    slowing.Stop();
    SoundManager::Instance().StopClip("UI_Roulette_Roll", "sfx_ui");
    _character->SetAnimation("idle2", true);
    _callbackSpin();
}

// The ticks slow down with the wheel, also where it swings back.
Routine HotTimeRoulette::Co_SlowTicks()
{
    const Transform& wheel = _pivot->transform();
    while (_ticks) {
        const float before = wheel.LocalAngles().z, seconds = Clock::Delta();
        co_await NextFrame{};
        const float turned = std::remainder(wheel.LocalAngles().z - before, 360.0f);
        if (turned != 0)
            _ticks->SetPitch(std::abs(turned / (_spinSpeed * seconds)));
    }
}

// The very prize first: "1:0:5" is also found in "1:0:50".
int HotTimeRoulette::SlotOf(const std::string& inItemIds) const
{
    auto slot = std::ranges::find(_itemIds, inItemIds);
    if (slot == _itemIds.end())
        slot = std::ranges::find_if(_itemIds,
                                    [&](const std::string& inSlot) { return Equals(inSlot, inItemIds); });
    return slot == _itemIds.end() ? -1 : int(slot - _itemIds.begin());
}

bool HotTimeRoulette::Equals(const std::string& inItemIds1, const std::string& inItemIds2)
{
    const auto pieces = Text::Split(inItemIds1, ',');
    return pieces.size() == Text::Split(inItemIds2, ',').size() &&
           std::ranges::all_of(pieces, [&](const std::string& inPiece) {
               return inItemIds2.find(inPiece) != inItemIds2.npos;
           });
}
