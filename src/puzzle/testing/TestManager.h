#pragma once

/// What a developer has switched on to try the puzzle out. It outlasts stages and scenes, and the puzzle
/// plays as usual as long as nobody touches it.
class TestManager {
public:
    static constexpr int TEST_IMAGE_COUNT = 5;
    /// The level editor's panel sets these, for who wants a number to tune while he works on the puzzle.
    static inline float TEST_VALUE_A = 0, TEST_VALUE_B = 0.03f, TEST_VALUE_C = 0.03f, TEST_VALUE_D = 0.03f,
                        TEST_VALUE_E = 0.03f, TEST_VALUE_F = 0.03f, TEST_VALUE_G = 0.03f,
                        TEST_VALUE_H = 0.03f, TEST_VALUE_I = 0.03f, TEST_VALUE_J = 0.03f;

    static TestManager& It();
    /// A stage begins anew. Free swaps and the test pictures stay as they are.
    void Clear() { _testButtonTouchedCount = 0; }

    /// The game was started for one stage, without a log-in or a picker: however it ends, it begins anew.
    bool IsStageAlone = false;

    /// A swap without a match stays, and costs no move.
    bool IsFreeSwapMode() const { return _freeMoveButtonTouched; }
    void ClickFreeMoveButton() { _freeMoveButtonTouched = !_freeMoveButtonTouched; }

    /// Starts the automatic player, or stops it.
    void OnTestButtonTouched();

    /// The colours wear the next set of the test sheet. There is no way back to their own pictures.
    void ChangeImageType();
    bool IsBlockImageTest() const { return _testBlockSheetLoaded; }
    int TestImageId() const { return _imageType; }

    /// The built-in board, cell by cell.
    static std::vector<int> GetTestBlockArray();
    static std::vector<int> GetTestBoardArray();
    static std::vector<int> GetTestGravityArray();
    static std::vector<int> GetFloatingObjectArray();

private:
    int _imageType = 0, _testButtonTouchedCount = 0;
    bool _testBlockSheetLoaded = false, _freeMoveButtonTouched = false;
};
