#pragma once
#include "engine/draw/TextLayout.h"
#include "story/talk/DialoguePopup.h"

namespace DialogueData {
enum class ECharacterSide { Left, Right };
}

/// One speaker alone, at the left or the right, with his name on his side. The town's characters step back
/// meanwhile.
class PopupEventDialogue : public DialoguePopup {
public:
    /// inStatus is the animation of his figure.
    void PlayScript(ETextAlign inTitleAlign, std::string_view inContents, ETextAlign inContentsAlign,
                    std::string_view inCharacterId, std::string_view inStatus,
                    DialogueData::ECharacterSide inCharacterSide, std::string_view inSoundName,
                    float inDelayTime, float inScriptSpeed);
    void SetCharacter(std::string_view inCharacterId, std::string_view inAnimationName,
                      DialogueData::ECharacterSide inSide);
    /// "" for nobody.
    static std::string GetCharacterName(std::string_view inCharacterId);

    void Fields(FieldList& f) override;

protected:
    void CalcContentsText() override;
    void NextEnable(bool inIsShown) override;
    void HideBody() override { _bg->SetActive(false); }

private:
    /// Left and right. A bar holds its label.
    std::vector<Ref<SceneObject>> _titleBarArr;
    Ref<Figure> _leftCharacter, _rightCharacter;
    Ref<SceneObject> _nextFoot;
};
