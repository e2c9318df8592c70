#pragma once
#include "app/PlayedGame.h"
#include "base/HeardLog.h"
#include "puzzle/KeptKnobs.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"
#include "puzzle/testing/TestManager.h"

/// The level editor with a server of its own, worked by mouse and keys.
class PlayedEditor : public PlayedGame {
protected:
    PlayedEditor();
    ~PlayedEditor() override;

    static StageData& Level() { return StageDataManager::It().StageData; }

    /// The first element that is shown under such a name; "goal 7/count" goes on below it.
    static Ref<SceneObject> Shown(std::string_view inPath);
    static void Click(std::string_view inPath);
    /// In place of the field's text, and then the enter key.
    static void Type(std::string_view inField, std::string_view inText);
    static std::string TextOf(std::string_view inPath);
    static void Press(EKey inKey);

    // A cell or a position outside the board; near a side of it, when one is named.
    static void ClickCell(int inIndex, int inSide = EDirection::NONE);
    static void RightClickCell(int inIndex, int inSide = EDirection::NONE);
    static void DoubleClickCell(int inIndex, int inSide = EDirection::NONE);
    static void ControlClickCell(int inIndex, bool isLeft = true);
    /// With the button held from the first to the last.
    static void Paint(const std::vector<int>& inIndice);
    static void ClickAt(Vec2 inPixel, bool isLeft = true);
    static Vec2 PixelOf(int inIndex, int inSide = EDirection::NONE);

    // They open the tab and choose from its palette.
    static void ChooseGround(int inType) { Choose("Ground", "OnBoardObjectClicked", inType); }
    static void ChooseBlock(int inType) { Choose("Blocks", "OnBlockObjectClicked", inType); }
    static void ChooseObstacle(int inType) { Choose("Obstacles", "OnObjectClicked", inType); }
    static void ChooseGravity(int inType) { Choose("Gravity", "OnDirectionClicked", inType); }
    static void ChooseTrigger(int inType) { Choose("Triggers", "OnTriggerObjectClicked", inType); }

    static std::string LastLine();
    static bool IsLogRed();
    /// Starts the play test, or stops it, and waits for the board.
    static void TogglePlayTest();
    /// The file that the editor would write now, without a look at its fields.
    static std::string Written();
    /// To look at: build/pictures/editor-NAME.png.
    static void Picture(const std::string& inName);

    const std::string STAGES = Disk::DataFolder() + "/Stages";
    HeardLog log;

private:
    static void Choose(std::string_view inTab, std::string_view inMethod, int inType);
    /// So long that the next click is no double one.
    static void Rest();

    // The play test has the test panel.
    const decltype(KeepKnobs()) _knobs = KeepKnobs();
    const Kept<TestManager> _switches{TestManager::It()};
};
