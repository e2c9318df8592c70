#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "base/Random.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/presentation/hud/MissionItem.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/StageSound.h"
#include "ui/PopupManager.h"

COMPONENT(InGameMissionUI);

namespace {
constexpr float ITEM_HEIGHT = 75;

/// The places of so many goals, from below: the lowest, and the way to the next. Few are shown larger.
struct Places {
    float lowest, step, scale;
};
Places PlacesOf(size_t inCount)
{
    switch (inCount) {
    case 1:
        return {0, ITEM_HEIGHT, 1.25f};
    case 2:
        return {-45, ITEM_HEIGHT + 15, 1.12f};
    case 3:
        return {-ITEM_HEIGHT, ITEM_HEIGHT, 1};
    default:
        return {0, ITEM_HEIGHT, 1};
    }
}

/// Bears leap high over the board; everybody else takes a slightly crooked way.
Vec2 GetControlPoint(const Block& inBlock, Vec2 inStart, Vec2 inEnd)
{
    constexpr int CELL = GameConfig::BLOCK_HEIGHT, DEVIATION = 60;
    const auto random = [](int inReach) { return float(Random::Int(-inReach, inReach)); };
    const Vec2 middle = (inStart + inEnd) / 2;
    if (!EBlockTypeUtil::IsTriggerBlock(inBlock.Type))
        return middle + Vec2{random(DEVIATION), random(DEVIATION)};
    const float x = middle.x + random(CELL);
    if (inEnd.y >= inStart.y)
        return {x, inEnd.y + 2 * CELL + random(CELL)};
    const bool isTopRow = inBlock.Index / COLUMN_COUNT == 0;
    return {x, inStart.y + CELL + (isTopRow ? 0 : random(CELL))};
}
} // namespace

void InGameMissionUI::Fields(FieldList& f)
{
    f("panel", _panel)("panel/container", _container)("panel/title/label", _title);
}

void InGameMissionUI::Clear()
{
    StopAllRoutines();
    for (const auto& [key, item] : _items)
        item->sceneObject().Destroy();
    _items.clear();
    FlyingBlockCount = 0;
}

void InGameMissionUI::Init()
{
    Clear();
    _title->SetText(ProjectExtensions::Locale("GOALS"));
    StartRoutine(Co_InitMissionUI());
}

Routine InGameMissionUI::Co_InitMissionUI()
{
    const auto goals = StageDataManager::It().StageData.MissionData->GetItems();
    const auto [lowest, step, scale] = PlacesOf(goals.size());
    // The card hangs from its upper edge, and shrinks where it would reach the cleaner's gauge.
    constexpr float TITLE_AND_RIM = 44, MOST_HEIGHT = 290, BELOW_TITLE = -5;
    const float many = float(goals.size()), height = many * step * scale + TITLE_AND_RIM;
    RectTransform& card = _panel->rectTransform();
    card.SetSize({card.Size().x, height});
    card.SetLocalScale(std::min(1.0f, MOST_HEIGHT / height));
    _container->transform().SetLocalScale(scale);
    _container->rectTransform().SetAnchoredPosition(
        {0, BELOW_TITLE - (lowest + (many - 1) * step / 2) * scale});
    // From above, in the order in which the popups show them from the left.
    float place = lowest + (many - 1) * step;
    for (const auto& [key, count] : goals) {
        const auto item =
            Template::Instantiate("Prefabs/Ingame/UI/MissionItem", _container)->GetComponent<MissionItem>();
        item->transform().SetLocalPosition({0, place});
        item->Init(key, count);
        if (GameConfig::INGAME_MAP_EDITOR)
            SetMissionItemPositionForMaptool(*item, _items.size(), goals.size());
        _items[key] = item;
        place -= step;
        co_await NextFrame{};
    }
}

// Side by side, on a card that lies above the board.
void InGameMissionUI::SetMissionItemPositionForMaptool(MissionItem& outItem, size_t inIndex, size_t inCount)
{
    constexpr float STEP = 75 + 15, RIM = 40, HEIGHT = 116, MOST_WIDTH = 900;
    const float width = float(inCount) * STEP + RIM;
    RectTransform& card = _panel->rectTransform();
    card.SetSize({width, HEIGHT});
    card.SetLocalScale(std::min(1.0f, MOST_WIDTH / width));
    _container->transform().SetLocalScale(1);
    _container->rectTransform().SetAnchoredPosition({});
    outItem.transform().SetLocalPosition({(float(inIndex) - float(inCount - 1) / 2) * STEP, -4});
}

// ---- Counts

Ref<MissionItem> InGameMissionUI::Item(int inType) const
{
    const auto* item =
        _items.Find(EBlockTypeUtil::IsTriggerBlock(inType) ? int(EBlockType::TRIGGER_BRUMBLE) : inType);
    return item ? *item : nullptr;
}

int InGameMissionUI::GetMissionUIItemCount(int inType) const
{
    const auto item = Item(inType);
    return item ? item->GetCount() : -1;
}

int InGameMissionUI::GetMissionItemCurrentUICount(int inKey) const
{
    const auto item = Item(inKey);
    return item ? item->GetCurrentUICount() : -1;
}

Vec3 InGameMissionUI::GetMissionUIPosition(int inType) const
{
    return Item(inType)->Position();
}

void InGameMissionUI::UpdateMission(int inKey, int inCount)
{
    const auto item = Item(inKey);
    if (!item)
        return;
    item->UpdateCount(inCount);
    for (const auto& [key, count] : std::exchange(MissionManager::It().LazyUpdateItems, {}))
        Item(key)->UpdateCount(count);
}

void InGameMissionUI::UpdateTurn(int inCount)
{
    LayerManager::It().InGameUI->UpdateTurn(inCount);
}

void InGameMissionUI::UpdateTime(float inSeconds)
{
    LayerManager::It().InGameUI->UpdateTime(inSeconds);
}

bool InGameMissionUI::IsCovered() const
{
    return !PopupManager::Instance().hasNoPopup();
}

// ---- Flights

float InGameMissionUI::GetBlockFlyingTime(int inType)
{
    return EBlockTypeUtil::IsTriggerBlock(inType) ? 0.8f : 0.4f;
}

void InGameMissionUI::FlyBlock(Block& inBlock)
{
    // Of those that are removed together, each column lands a little after the one before.
    constexpr float DELAY_PER_COLUMN = 0.02f, SIZE_AT_GOAL = 0.8f;
    const float seconds =
        GetBlockFlyingTime(inBlock.Type) + float(inBlock.Index % COLUMN_COUNT) * DELAY_PER_COLUMN;
    Transform& place = inBlock.transform();
    const Vec2 start = place.LocalPosition().XY(), end = GetMissionUIPosition(inBlock.Type).XY();
    const Vec2 control = GetControlPoint(inBlock, start, end);
    ++FlyingBlockCount;
    inBlock.ScaleTo(SIZE_AT_GOAL, seconds);
    Tween::Number(place, 0, 1, seconds,
                  {&place,
                   [=, &place](float inTime) {
                       place.SetLocalPosition(
                           {FlyingPath::Bezier2(start, control, end, inTime), place.LocalPosition().z});
                   }})
        .SetEase(EEase::LINEAR)
        .OnComplete(&inBlock, [&inBlock] {
            StageSound::Play("Mission_Block");
            inBlock.OnArrivedAtUI();
        });
}

void InGameMissionUI::UpdateMissionUI(Block& inBlock)
{
    const Ref<Block> block = inBlock;
    const Callback<> finish = {&inBlock, [=] { InGameObjectPoolManager::It().PushBlock(block); }};
    EffectPool::It().Play(EInGameEffect::BLOCK_SETTLE, LayerManager::It().EffectLayer->sceneObject(),
                          GetMissionUIPosition(inBlock.Type).XY(), "FX1_blocksettle1");
    // The last one that was on its way takes a bow.
    if (UpdateMissionBlockUI(inBlock.Type))
        inBlock.AnimateBlock(EBlockAnimationType::SETTLE, finish);
    else
        finish();
}

bool InGameMissionUI::UpdateMissionBlockUI(int inType)
{
    UpdateMission(inType, 1);
    --FlyingBlockCount;
    return GetMissionUIItemCount(inType) == MissionManager::It().GetRemainItemCount(inType);
}
