#pragma once
#include "base/OrderedMap.h"
#include "story/talk/DialoguePopup.h"

class Image;

/// A talk: portraits stand left and right of a speech box whose tail points to the speaker, and pictures
/// slide in between them. Taps count when all of that has come to rest.
class PopupTalkBox : public DialoguePopup, public I_IgnoreCharaterVisiblity {
public:
    /// A `Callback<PopupTalkBox&>`, and a `Callback<>`.
    enum class EParam { C_OPENED_CALLBACK, C_CLOSED_CALLBACK };
    /// The first half are on the left.
    static constexpr int MAX_CHARACTER_POSITION_COUNT = 10;

    struct CharacterInfo {
        std::string CharacterName, AnimationName;
        int PoistionIndex = 0;
        /// Lit and of full size.
        bool Focusing = false;
    };
    struct CharacterBGInfo {
        enum class EDirection { LEFT, RIGHT, CENTER };
        std::string SpriteName;
        EDirection Direction = EDirection::LEFT;
    };
    using EDirection = CharacterBGInfo::EDirection;
    using CharacterInfos = OrderedMap<std::string, CharacterInfo>;
    using CharacterBGInfos = OrderedMap<EDirection, CharacterBGInfo>;

    /// Who and what isn't named any more leaves.
    void PlayScript(const CharacterInfos& inCharacterInfos, const CharacterBGInfos& inCharacterBGInfos,
                    const std::string& inTalkCharacterName, std::string_view inSubTitle,
                    std::string_view inContents, std::string_view inSoundName, float inDelayTime,
                    float inScriptSpeed);
    void End() override;
    /// Closes when all have left.
    void Exit() override;

    // Each calls back when all that it has set moving is at rest.
    void SetCharacter(Callback<> inCallback, const CharacterInfos& inInfos);
    void RemoveCharacter(Callback<> inCallback, const std::string& inCharacterName);
    void SetCharacterBG(Callback<> inCallback, const CharacterBGInfos& inInfos);
    void RemoveCharacterBG(Callback<> inCallback, EDirection inDirection);

    Ref<SceneObject> GetCharacterBGPosition(EDirection inSide) const
    {
        return _characterBGPositions[size_t(inSide)];
    }
    Ref<Image> GetCharacterBG(EDirection inSide) const { return _characterBGs[size_t(inSide)]; }
    /// For an id that no character has, the text of that key.
    static std::string GetCharacterName(std::string_view inCharacterId);

    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void LastClose() override;
    void OnUpdate() override;
    void CalcContentsText() override;
    void HideBody() override { NextEnable(false); }

private:
    /// A portrait on the screen.
    struct CharacterAnimationInfo {
        Ref<SceneObject> object;
        Ref<Figure> Animation;
        int PositionIndex = 0, SortingOrder = 0;
        bool _focusing = false;
        /// Since it began to be lit, or dimmed.
        float _curTime = 0;

        void Focus(bool inIsFocused, bool inDirect);
        void Tint(float inDeltaTime);
    };
    void CreateCharacter(Callback<> inCallback, const CharacterInfo& inInfo);
    void MoveCharacter(Callback<> inCallback, CharacterAnimationInfo& ioPortrait,
                       const CharacterInfo& inInfo);
    void ShowCharacterBG(Callback<> inCallback, const CharacterBGInfo& inInfo);
    Routine Co_Page();

    Ref<Canvas> _talkBox;
    Ref<SceneObject> _group;
    Ref<Label> _textTitle, _textSubTitle;
    std::vector<Ref<SceneObject>> _tails, _characterPositions, _characterBGPositions;
    std::vector<Ref<Image>> _characterBGs;

    OrderedMap<std::string, CharacterAnimationInfo> _characterAnimationInfos;
    CharacterBGInfos _characterBGAnimationInfo;
    RoutineHandle _page;
    bool _isLeft = true;
};
