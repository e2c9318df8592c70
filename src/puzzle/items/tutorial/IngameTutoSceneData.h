#pragma once
#include "base/Json.h"
#include "engine/Geometry.h"
#include "puzzle/rules/HintFinder.h"

// A scene of a lesson and its parts, as they were read. assets/README.md tells how they are written.

/// A hole in the dark: over a cell, or over something of `InGameTutorialUIMask`.
struct InGameTutoPunchInfoData {
    int Index = 0, Width = 0, Height = 0;

    /// As large as a cell.
    void Init(int inIndex);
    void Init(const Json& inNode);
};

/// A block that pulses, and by how much it grows.
struct InGameTutoBlockPunchScale {
    int Index = 0;
    float Scale = 0;
};

/// From where a bubble's place is measured: the middle of the screen, or one of its lower corners.
namespace EInGameTutoBubblePosType {
enum : int { NORMAL = 0, LEFT_BOTTOM = 1, RIGHT_BOTTOM = 2 };
}

struct InGameTutoNormalBubbleData {
    Vec2 Pos, Size;
    int PosType = EInGameTutoBubblePosType::NORMAL;
    std::string TextId, SoundId;
    /// None: nearly as large as the bubble.
    Vec2 TextSize;
    float DelayOpen = 0;
    bool ShowNextIcon = false, ShowTail = false, FlipTail = false;

    void Init(const Json& inNode);
};

namespace InGameTutoSpecialBubbleType {
enum : int { TEXT_AND_IMAGE_VERTICAL = 0, TEXT_AND_IMAGE_HORIZONTAL = 1, CLEANER_TUTO_CHECK_AGAIN = 6 };
}

struct InGameTutoSpecialBubbleData : InGameTutoNormalBubbleData {
    int Type = InGameTutoSpecialBubbleType::TEXT_AND_IMAGE_VERTICAL;
    /// Keys of goals.
    std::vector<int> ImageIds;

    void Init(const Json& inNode);
};

namespace EInGameTutoCharacterType {
enum : int { BRUMBLE = 0, POKKO = 1, TUNDO = 2 };
}

struct InGameTutoCharacterData {
    int Type = EInGameTutoCharacterType::BRUMBLE;
    /// The motion that he repeats.
    std::string Label;

    void Init(const Json& inNode);
};

struct InGameTutoFingerData {
    int Index = 0;
    std::string Label;

    void Init(const Json& inNode);
};

namespace EIngameTutoInfoType {
enum : int { IMAGE = 0, SKELETON = 1 };
}

/// A page of the popup with pictures.
struct InGameTutoImagePopupData {
    int Type = EIngameTutoInfoType::IMAGE;
    std::string TitleId, ImagePath, ButtonTextId, DescTextId;

    void Init(const Json& inNode);
};

struct IngameTutoSceneData {
    int TutoId = -1;

    // ---- What it shows

    bool DimmedRequired = false;
    /// The dark of the scene before goes on.
    bool IsConnectedDimmed = false;
    std::vector<InGameTutoPunchInfoData> PunchData;
    std::vector<InGameTutoBlockPunchScale> BlockPunchScale;
    std::optional<::HintInfo> HintInfo;
    std::optional<InGameTutoNormalBubbleData> NormalBubble;
    std::optional<InGameTutoSpecialBubbleData> SpecialBubble;
    std::optional<InGameTutoImagePopupData> ImagePopupData;
    std::optional<InGameTutoCharacterData> CharacterData;
    std::optional<InGameTutoFingerData> FingerData;
    /// Of `InGameTutoPredefinedProcessor::EPredefinedProcess`.
    std::vector<int> PredefinedProcess;
    bool IsInfoPopupScene() const { return ImagePopupData.has_value(); }

    // ---- What the player may do, and what ends it

    /// A -1 alone stands for everything.
    std::vector<int> TouchableIndice;
    /// The two cells of the swap that is held back.
    std::vector<int> SwappedIndice;
    /// Of `EIngameTutoStatus`.
    std::vector<int> SceneTransitionTrigger;
    /// Seconds until it ends by itself, and until it can end at all; 0 for neither.
    float Delay = 0, TransitionLockingTime = 0;
    /// The lesson ends as soon as it is shown.
    bool AutoClose = false;

    // ---- Putting it together. Numbers are taken once.

    void AddPunchInfo(InGameTutoPunchInfoData inHole);
    void AddBlockPunchScale(int inIndex, float inScale) { BlockPunchScale.push_back({inIndex, inScale}); }
    void AddSwappedIndex(int inIndex);
    void AddTouchableIndex(int inIndex);
    void AddSceneTransitionTrigger(int inStatus);
    void AddPredefinedProcess(int inId);
    /// Its lesson, its locking time, and whether it dims and closes stay.
    void Clear();
};
