#pragma once
#include "server/data/rows/World.h"
#include "ui/MrvPopup.h"

class Label;
class WorldObject;

/// Tries the skins of a group on, and remembers the choice on this device only. Nothing in the game opens it.
class PopupChangeSkin : public MrvPopup {
public:
    /// It is told the first two, and answers whether another skin was chosen, and which.
    enum class EParam { S_TARGET_GROUP_ID, B_NO_CANCEL, B_RESULT, S_SKIN_NAME, S_ANIMATION_NAME };

    void ChangeToggle(int inIndex);
    void OnYes();
    void OnNo();

    void OnAndroidBackbutton() override;
    void OnButtonEvent(Ref<Button> inButton) override { inButton == BtnYes ? OnYes() : OnNo(); }
    void OnToggleEvent(Ref<Toggle> inToggle) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void Dress(const std::string& inAniId, int inLayer) const;

    Ref<Button> BtnYes, BtnNo;
    std::vector<Ref<Toggle>> toggleList;
    /// Floats over the skin that is tried on.
    Ref<SceneObject> changeSkinInfo;
    Ref<Label> changeSkinInfoTitle, changeSkinInfoCost;

    std::vector<ServerStatics::WorldStructureSkin> _skinDataList;
    std::vector<Ref<WorldObject>> _groupList;
    int _index = 0;
    /// How the group looked before.
    std::string _initAnimationKey;
    int _initLayer = 0;
};
