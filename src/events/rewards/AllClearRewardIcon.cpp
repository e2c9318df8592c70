#include "events/rewards/AllClearRewardIcon.h"
#include "engine/Clock.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "storage/UrlImageLoader.h"

COMPONENT(AllClearRewardIcon);

void AllClearRewardIcon::Fields(FieldList& f)
{
    f("_canvas", _canvas)("_icon", _icon)("_body", _body)("_textCount", _textCount)("_animator", _animator);
}

void AllClearRewardIcon::SetIcon(std::string_view inItemId)
{
    _rewardData = ItemIdsData::ParseItemIDs(inItemId).front();
    _icon->SetSprite(_rewardData.GetSpriteImage());
    if (_rewardData.HasHeartInfiniteItem())
        ShowName(_rewardData.name());
    else
        _textCount->SetText(Text::Format("x{0:N0}", _rewardData.item_count));
}

void AllClearRewardIcon::SetIcon(std::string_view inItemName, const std::string& inImgUrl)
{
    _rewardData = ItemIdsData("9999999:0:1");
    _icon->SetSprite(nullptr);
    const auto show = [this](const std::string&, const Asset<Texture>& inPicture) {
        if (inPicture)
            _icon->SetSprite(Sprite::Of(inPicture));
    };
    MRVFramework::UrlImageLoader::Instance().GetImage(inImgUrl, {this, show});
    ShowName(ProjectExtensions::Locale(inItemName));
}

void AllClearRewardIcon::ShowName(const std::string& inName)
{
    _textCount->SetText(Text::Format("<size=38>{0}</size>", inName));
}

void AllClearRewardIcon::SetLayerOrder(std::string_view inLayer, int inOrder)
{
    _canvas->SetSortingLayer(inLayer);
    _canvas->SetSortingOrder(inOrder);
}

void AllClearRewardIcon::SendTo(Callback<> inCallback, Vec2 inStart, Vec2 inEnd, float inStartScale,
                                float inEndScale, float inTime)
{
    StartRoutine(Co_SendTo(std::move(inCallback), inStart, inEnd, inStartScale, inEndScale, inTime));
}

Routine AllClearRewardIcon::Co_SendTo(Callback<> inCallback, Vec2 inStart, Vec2 inEnd, float inStartScale,
                                      float inEndScale, float inTime)
{
    const auto put = [&](float inPart) {
        _body->transform().SetPosition(FlyingPath::Bezier2(inStart, Vec2{inEnd.x, inStart.y}, inEnd, inPart));
        _body->transform().SetLocalScale(Lerp(inStartScale, inEndScale, inPart));
    };
    for (float time = 0; time < inTime; time += Clock::Delta()) {
        put(std::pow(time / inTime, 3.f));
        co_await NextFrame{};
    }
    put(1);
    inCallback();
}

void AllClearRewardIcon::PlayCreationAnimation()
{
    _animator->Play("Create_1");
}

void AllClearRewardIcon::PlayMovingAnimation()
{
    _animator->Play("Move_1");
}

void AllClearRewardIcon::PlayHitAnimation()
{
    _animator->Play("Hit_1");
}

void AllClearRewardIcon::EnableTextCount()
{
    _textCount->SetEnabled(true);
    _textCount->SetAlpha(0);
    Tween::Fade(*_textCount, 1, 0.5f);
}

void AllClearRewardIcon::DisableTextCount()
{
    Tween::KillAll(*_textCount);
    Tween::Fade(*_textCount, 0, 0.2f).OnComplete(this, &AllClearRewardIcon::HideText);
}

void AllClearRewardIcon::HideText()
{
    _textCount->SetEnabled(false);
}
