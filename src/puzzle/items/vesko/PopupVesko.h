#pragma once
#include "ui/MrvPopup.h"

class Label;
class VeskoPuzzle;
class VeskoPuzzleItemShowcase;
namespace ServerStatics {
struct VeskoLevelMrv;
}

/// The game in which Vesko hides under a grid, with a level drawn anew for each opening. No bomb can be
/// dropped on the grid, and only the scene "Vesko" opens it.
class PopupVesko : public MrvPopup {
public:
    static constexpr const char *PARAM_KEY_CLICK_BUTTON = "Clicked_Button", *PARAM_KEY_CLICK_START = "Start",
                                *PARAM_KEY_CLICK_CLOSE = "Close";

    struct VeskoLevelData {
        struct Vesko {
            int w = 0, h = 0;
            /// Row after row, 1 where he lies.
            std::vector<int> map;
        };
        struct Bomb {
            /// Of `GameEnums::EItemType`.
            int itemId = 0, count = 0;
        };

        Vesko veskoInfo;
        std::vector<Bomb> bombList;
        std::string veskoImg;
    };

    /// Without a shape in the table of shapes he takes no room.
    static VeskoLevelData GeneratePuzzleLevelData(const ServerStatics::VeskoLevelMrv& inRow);

    void OnStartBtnClicked();
    /// Asks first.
    void OnCloseBtnClicked();
    /// Tells the server what was found, if a bomb was used, and closes.
    void SendExitEvent();
    void SendCloaseEvent();

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override { OnCloseBtnClicked(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    void Init();
    void OnResult(bool isFound, const std::vector<std::string>& inRewardIds);

    Ref<Button> _btnStart, _btnClose;
    Ref<Label> _txtTitle, _txtButtonStart;
    Ref<SceneObject> _objTitle;
    Ref<VeskoPuzzle> _puzzle;
    Ref<VeskoPuzzleItemShowcase> _showcase;

    bool _isUseBomb = false, _isFindVesko = false;
    std::vector<std::string> _rewardList;
    VeskoLevelData _levelData;
};
