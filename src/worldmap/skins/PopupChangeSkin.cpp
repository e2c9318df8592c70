/*
 * Lets the player try skins on all structures of a group, then keeps the choice or puts the old
 * look back. PrevOpen gathers structures and skins and records the look they had; a toggle that
 * goes on leads through ChangeToggle to Dress, which changes the structures at once. OnYes stores
 * the layer in UserDataManager, OnNo returns to the recorded look, and both leave their answer in
 * the popup's parameters before closing.
 */
#include "worldmap/skins/PopupChangeSkin.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/local/UserDataManager.h"
#include "ui/PopupAttribute.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/skins/Skins.h"
#include "worldmap/town/WorldMapManager.h"

POPUP(PopupChangeSkin, .local_path = "Prefabs/Popup/PopupChangeSkin");

void PopupChangeSkin::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BtnYes", BtnYes)("BtnNo", BtnNo)("toggleList", toggleList)("changeSkinInfo", changeSkinInfo);
    f("changeSkinInfoTitle", changeSkinInfoTitle)("changeSkinInfoCost", changeSkinInfoCost);
}

void PopupChangeSkin::PrevOpen()
{
    MrvPopup::PrevOpen();
    BtnNo->sceneObject().SetActive(!GetParam<bool>(EParam::B_NO_CANCEL));
    const auto groupId = GetParam<std::string>(EParam::S_TARGET_GROUP_ID);
    _groupList = WorldMapManager::Instance->ObjectManager()->GetGroup(groupId);
    std::erase_if(_groupList,
                  [](const Ref<WorldObject>& inObject) { return !inObject.As<StructureObject>(); });
    _skinDataList = Skins::OfGroup(groupId);
    // The call to front() below needs a structure, and ChangeToggle needs a skin to show.
    if (_groupList.empty() || _skinDataList.empty())
        return Close();
    // Skins beyond the number of toggles are dropped: with 5 skins and 3 toggles, the first 3
    // remain. An index then means the same place in both lists, and spare toggles are hidden
    // below.
    _skinDataList.resize(std::min(_skinDataList.size(), toggleList.size()));
    // Must be read before a toggle dresses the group, or OnNo would bring back a skin that was
    // only tried on. The first structure speaks for the whole group.
    _initAnimationKey = _groupList.front()->CurrentAniId();
    _initLayer = _groupList.front()->CurrentLayer();

    int first = 0;
    for (size_t i = 0; i < toggleList.size(); ++i)
        toggleList[i]->sceneObject().SetActive(i < _skinDataList.size());
    for (size_t i = 0; i < _skinDataList.size(); ++i) {
        const Skins::Skin& skin = _skinDataList[i];
        if (const auto icon = toggleList[i]->sceneObject().Find("Img_Icon"))
            icon->GetComponent<Image>()->SetSprite(
                TownAssets::GetSprite(skin.icon_assetbundle_id, skin.icon));
        if (Skins::IsWorn(skin))
            first = int(i);
    }
    toggleList[first]->SetOn(true);
}

void PopupChangeSkin::OnToggleEvent(Ref<Toggle> inToggle)
{
    if (inToggle->IsOn())
        ChangeToggle(int(std::ranges::find(toggleList, inToggle) - toggleList.begin()));
}

void PopupChangeSkin::ChangeToggle(int inIndex)
{
    // Sets _index too, from which OnYes later takes the skin.
    const Skins::Skin& skin = _skinDataList.at(_index = inIndex);
    changeSkinInfo->transform().SetLocalPosition(toggleList[inIndex]->transform().LocalPosition() +
                                                 Vec3(0, 150));
    changeSkinInfoTitle->SetText(ProjectExtensions::Locale(skin.name));
    changeSkinInfoCost->SetText(std::to_string(Skins::PriceOf(skin)));
    for (const auto& structure : _groupList)
        structure->PlayClickAnimation();
    Dress(skin.result_ani_key, skin.layer_id);
}

void PopupChangeSkin::OnYes()
{
    const Skins::Skin& skin = _skinDataList.at(_index);
    // Choosing the layer that the group came with is no change, so it counts as a no: B_RESULT
    // becomes false and nothing is stored.
    if (skin.layer_id == _initLayer)
        return OnNo();
    SetParam(EParam::B_RESULT, true);
    SetParam(EParam::S_SKIN_NAME, skin.id);
    Dress(skin.result_ani_key, skin.layer_id);
    UserDataManager::Instance().SetSkinData(skin.target_group_id, skin.layer_id);
    Close();
}

void PopupChangeSkin::OnNo()
{
    SetParam(EParam::B_RESULT, false);
    Dress(_initAnimationKey, _initLayer);
    Close();
}

void PopupChangeSkin::OnAndroidBackbutton()
{
    // Where B_NO_CANCEL hides BtnNo, the back button must not offer another way out.
    if (GetParam<bool>(EParam::B_NO_CANCEL))
        return;
    SetParam(EParam::B_RESULT, false);
    MrvPopup::OnAndroidBackbutton();
}

void PopupChangeSkin::Dress(const std::string& inAniId, int inLayer) const
{
    for (const auto& structure : _groupList)
        structure->ChangeAnimation(inAniId, inLayer);
}
