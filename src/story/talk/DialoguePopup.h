#pragma once
#include "base/Event.h"
#include "engine/motion/Tween.h"
#include "ui/MrvPopup.h"

class Figure;
class Label;
class SoundSource;
namespace ServerStatics {
struct Character;
}

/// What the two popups in which characters speak have in common: a line is typed page by page, and a tap
/// shows the whole page, then the next, and then ends the line.
class DialoguePopup : public MrvPopup {
public:
    /// The bundle with the speakers and their pictures.
    static constexpr const char* BUNDLE = "dialog_pictures";

    /// Once for each line; also when the popup closes in the middle of it.
    Event<> OnEndDialogue;

    void OnNextBtnClicked();
    void OnSkipBtnClicked() { Skip(); }
    void ShowNext();
    /// The same, but the last page ends the line however short it was.
    void Skip();
    /// Silences the speaker.
    void SkipScript();
    virtual void End();
    /// It takes no more lines.
    bool IsLeaving() const { return _isLeaving; }

    /// "" for nobody.
    static std::string GetResourceId(std::string_view inCharacterId);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    /// inDelayTime is how long the line lasts at least.
    void BeginLine(std::string_view inContents, std::string_view inSoundName, float inDelayTime,
                   float inScriptSpeed);
    /// Begins the next page: `ClearPage`, and when all is ready `TypePage`.
    virtual void CalcContentsText() = 0;
    void ClearPage();
    void TypePage();
    /// The sign that a tap goes on.
    virtual void NextEnable(bool inIsShown) { _next->SetActive(inIsShown); }
    /// The player has read it all.
    virtual void HideBody() = 0;

    static const ServerStatics::Character* RowOf(std::string_view inCharacterId);
    static void PlayCharacterAnimation(Figure& ioFigure, std::string_view inCharacterId,
                                       std::string_view inName, bool inLoop);

    void OnUpdate() override;
    void PrevClose() override;

    Ref<CanvasGroup> uiGroup;
    Ref<Label> _txtContents;
    Ref<SceneObject> _next;
    bool _isLeaving = false;

private:
    void CompletePage(bool inShowsNext);

    /// What follows the page that is shown.
    std::string _remainString;
    Tween _typing;
    Ref<SoundSource> _talkSound;
    float _delayTime = 0, _scirptSpeed = 1;
    bool _isTyping = false, _textUpdateComplete = false, _hidingBody = false, _exit = true;
};
