/*
 * Runs the panel in which skins are tried on a group, from the first preview to the purchase and
 * the report to the caller. Open records the group's look and selects a skin; SelectItem previews
 * it on the structures and refills the list. OnOK confirms at once or after the server's answer,
 * while Cancel restores the old look. Both ways end in Close, whose clip leads to PostClose, where
 * the callback runs. During the clips _animating is set, and most input is ignored.
 */
#include "worldmap/skins/SkinSelection.h"
#include "engine/motion/Animator.h"
#include "foundation/GameServices.h"
#include "payment/PopupCashShop.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/skins/SkinChangeTableView.h"
#include "worldmap/skins/Skins.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(SkinSelection);

using ServerStatics::WorldStructureSkin;

namespace {
/// The latest purchase. While the call is open, nobody knows whether the skin is paid for.
ServerCall PURCHASE;
} // namespace

void SkinSelection::Fields(FieldList& f)
{
    f("_btnCancel", _btnCancel)("_animator", _animator)("_tableView", _tableView);
}

void SkinSelection::Methods(MethodList& m)
{
    m("OnOK", &SkinSelection::OnOK)("OnCancel", &SkinSelection::OnCancel);
    m("PostOpen", &SkinSelection::PostOpen)("PostClose", &SkinSelection::PostClose);
}

void SkinSelection::Open(const std::string& inGroupId, Callback<const std::string&> inCallback,
                         bool inMissionMode, Vec3 inTargetPosition)
{
    if (_animating)
        return;
    auto group = WorldMapManager::Instance->ObjectManager()->GetGroup(inGroupId);
    auto skins = Skins::OfGroup(inGroupId);
    if (group.empty() || skins.empty())
        return inCallback(std::string());
    _targetPosition = inTargetPosition;
    // Asking again for the group on show only updates the camera position; the skin being tried on
    // and the earlier callback stay.
    if (sceneObject().IsActiveSelf() && inGroupId == _groupId)
        return;
    if (!sceneObject().IsActiveSelf()) {
        sceneObject().SetActive(true);
        _animating = true;
        _animator->Play("show");
    }
    // Must run before the fields below are overwritten, since it undresses the previous group by
    // means of them. After a fresh start _groupId is empty, and it does nothing.
    Restore();

    _callback = std::move(inCallback);
    _groupId = inGroupId;
    _isMissionMode = inMissionMode;
    _btnCancel->SetActive(!inMissionMode);
    _groupArr = std::move(group);
    _skinDataArr = std::move(skins);
    std::ranges::stable_sort(_skinDataArr, {}, &WorldStructureSkin::order);
    // Searched only after sorting, because the place found becomes the selected index: a worn skin
    // third in order gives 2. If none is worn, the first skin is selected and the old layer counts
    // as 0.
    const auto worn = std::ranges::find_if(_skinDataArr, Skins::IsWorn);
    const bool wearsOne = worn != _skinDataArr.end();
    _initAnimationKey = _groupArr.front()->CurrentAniId();
    _initLayer = wearsOne ? worn->layer_id : 0;
    SoundManager::Instance().Play("Object_3way", "sfx_ui");
    // Forced, because a panel that has just been activated is already animating and would turn the
    // selection down.
    SelectItem(wearsOne ? int(worn - _skinDataArr.begin()) : 0, true);
}

void SkinSelection::SelectItem(int inIndex, bool inForce)
{
    if (_animating && !inForce)
        return;
    // Comes first, since PlayOnGroup takes the layer and the resting animation from the skin at
    // _curIndex.
    _curIndex = inIndex;
    PlayOnGroup(_skinDataArr.at(inIndex).selection_ani_key);
    PlayCameraMotion();
    _tableView->Reset(_skinDataArr, _curIndex, _isMissionMode, this);
    _tableView->Refresh();
}

void SkinSelection::OnOK()
{
    if (_animating)
        return;
    const WorldStructureSkin& skin = _skinDataArr[_curIndex];
    const ServerCall purchase = Server::skin_buySkin(skin.id, false);
    // True when the open purchase is for this same skin. That very call is then sent again,
    // without a look at the cash, which the first attempt may already have lowered: with 100 in
    // cash and a price of 80, the 20 left would wrongly lead to the shop.
    const bool mayBePaid = PURCHASE.IsOpen() && PURCHASE.Parameters() == purchase.Parameters();
    const auto send = [this](const ServerCall& inCall, bool inIsNew) {
        inCall.SendBehindSpinner(
            {this, [=, this](bool inIsSuccess) { inIsSuccess ? Confirm(inIsNew) : ConfirmIfWorn(inIsNew); }});
    };
    // The order matters: a mission or a worn skin needs no server, an owned one is only changed,
    // and the price counts for the rest alone.
    if (_isMissionMode || Skins::IsWorn(skin)) {
        Confirm(_isMissionMode);
    } else if (Skins::IsOwned(skin)) {
        send(Server::skin_changeSkin(skin.id), false);
    } else if (mayBePaid || ServerModel::Instance().user_attr->cash >= Skins::PriceOf(skin)) {
        if (!mayBePaid)
            PURCHASE = purchase;
        send(PURCHASE, true);
    } else {
        PopupManager::Instance().Show<PopupCashShop>();
        Cancel();
    }
    PlayCameraMotion();
}

// Unless the server has refused, only its answer may have got lost: then the skin is paid for and worn all
// the same.
void SkinSelection::ConfirmIfWorn(bool inIsNew)
{
    if (ServerModel::Instance().wasRefused())
        return;
    // Asks for the state of the skins before judging. If this fails too, or the skin isn't worn,
    // the panel stays open and the player can confirm again.
    Server::skin().SendBehindSpinner({this, [=, this](bool inIsSuccess) {
                                          if (inIsSuccess && Skins::IsWorn(_skinDataArr[_curIndex]))
                                              Confirm(inIsNew);
                                      }});
}

void SkinSelection::Confirm(bool inIsNew)
{
    const WorldStructureSkin& skin = _skinDataArr[_curIndex];
    // A new skin plays its building animation, one that he had already the same animation as in
    // the preview.
    PlayOnGroup(inIsNew ? skin.building_ani_key : skin.selection_ani_key);
    Close(true);
}

bool SkinSelection::Cancel()
{
    if (!sceneObject().IsActiveSelf() || _groupArr.empty())
        return false;
    // While a clip runs nothing is restored or closed, yet the answer is still true, because the
    // panel is on screen.
    if (!_animating) {
        Restore();
        Close(false);
    }
    return true;
}

// ---- What the town shows meanwhile

void SkinSelection::PlayOnGroup(const std::string& inAniId)
{
    const WorldStructureSkin& skin = _skinDataArr[_curIndex];
    // The callback holds copies of the resting animation and the layer, since `skin` points into
    // _skinDataArr, which Open may replace before the animation ends.
    for (const auto& object : _groupArr)
        object->ChangeAnimation(
            inAniId, skin.layer_id,
            {&*object, [object, rest = skin.result_ani_key, layer = skin.layer_id](bool inIsOver) {
                 if (inIsOver)
                     object->ChangeAnimation(rest, layer);
             }});
}

// This form of `ChangeAnimation`, even with an empty callback, takes the place of the preview's animation.
// The other one would leave the preview waiting for its end, at which it would put its skin on again.
void SkinSelection::Restore()
{
    // Emptying the id makes a second call do nothing until Open has set a group again.
    if (std::exchange(_groupId, "").empty())
        return;
    for (const auto& object : _groupArr)
        object->ChangeAnimation(_initAnimationKey, _initLayer, {});
}

// Touch goes off first, since that ends the camera's moves.
void SkinSelection::PlayCameraMotion()
{
    constexpr float SECONDS = 1;
    if (_targetPosition == Vec3())
        return;
    const auto camera = WorldCameraController::Instance();
    const auto touch = WorldTouchController::Instance();
    camera->StopTweens();
    touch->SetTouchEnable(false);
    camera->DoMove(SECONDS, _targetPosition.x, _targetPosition.y, EEase::OUT_EXPO,
                   {&*touch, [touch] { touch->SetTouchEnable(true); }});
    camera->DoZoom(SECONDS, 0, EEase::OUT_EXPO, {});
}

// ---- The end

void SkinSelection::Close(bool inOK)
{
    if (_animating)
        return;
    // Kept for PostClose, which runs when the clip has ended and chooses the answer by it.
    _isOK = inOK;
    _animating = true;
    _animator->Play("hide");
}

void SkinSelection::PostClose()
{
    // After Confirm the id is still set. Left there, it would make the next Open restore the old
    // look over the skin just confirmed.
    _groupId.clear();
    _animating = false;
    sceneObject().SetActive(false);
    // Comes last, with the callback already taken out of its field, so that the caller may open
    // the panel again from within it and the new callback isn't lost.
    std::exchange(_callback, {})(_isOK ? _skinDataArr[_curIndex].id : "");
}
