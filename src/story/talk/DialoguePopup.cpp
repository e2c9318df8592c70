/*
 * Runs one spoken line as a small state machine: the text is cut into pages that fit the label, a
 * tween types each page, and taps finish the page, turn it or end the line. A subclass calls
 * `BeginLine` and gets to `TypePage` through its `CalcContentsText`; `_isTyping` and
 * `_textUpdateComplete` then decide what a tap does. After the last page the line waits in
 * `_hidingBody` until its minimum time has run out in `OnUpdate`, and `End` reports it.
 */
#include "story/talk/DialoguePopup.h"
#include "engine/Clock.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "engine/sound/SoundSource.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"

namespace {
// At a script speed of 1. A page of 40 characters at speed 2 takes 40 * 0.05 / 2 = 1 second.
constexpr float SECONDS_PER_CHARACTER = 0.05f;
}

void DialoguePopup::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("uiGroup", uiGroup)("_txtContents", _txtContents)("_next", _next);
}

void DialoguePopup::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnNextBtnClicked", &DialoguePopup::OnNextBtnClicked)("OnSkipBtnClicked",
                                                            &DialoguePopup::OnSkipBtnClicked);
}

// ---- A line

void DialoguePopup::BeginLine(std::string_view inContents, std::string_view inSoundName, float inDelayTime,
                              float inScriptSpeed)
{
    _talkSound = inSoundName.empty() ? nullptr : SoundManager::Instance().PlayWithClipAtGroup(inSoundName);
    _remainString = ProjectExtensions::Locale(inContents);
    _delayTime = inDelayTime;
    _scirptSpeed = inScriptSpeed;
    // Arms `End` for one report. `_exit` starts as true, so closing before a first line reports
    // nothing.
    _hidingBody = _exit = false;
    ClearPage();
}

void DialoguePopup::ClearPage()
{
    _typing.Kill();
    _isTyping = _textUpdateComplete = false;
    _txtContents->SetText("");
    NextEnable(false);
}

void DialoguePopup::TypePage()
{
    // The label has to hold the whole rest before its layout can tell where the page ends. With a
    // rest of 120 bytes and a page end of 80, 80 are shown and 40 stay for the next page.
    _txtContents->SetText(_remainString);
    // A box that is too low for one line would never come to an end.
    const size_t end =
        _txtContents->Layout().PageEnd() ? _txtContents->Layout().PageEnd() : _remainString.size();
    _txtContents->SetText(_remainString.substr(0, end));
    _remainString.erase(0, end);

    const float count = float(_txtContents->CharacterCount());
    const float seconds = _scirptSpeed > 0 ? count * SECONDS_PER_CHARACTER / _scirptSpeed : 0;
    _isTyping = true;
    _txtContents->SetVisibleCharacters(0);
    _typing =
        Tween::Number(*this, 0, count, seconds,
                      {this, [this](float inCount) { _txtContents->SetVisibleCharacters(int(inCount)); }})
            .SetEase(EEase::LINEAR)
            .OnComplete(this, [this] { CompletePage(true); });
    PlaySound("UI_Character_Talk", "sfx_ui");
}

void DialoguePopup::CompletePage(bool inShowsNext)
{
    // A tap gets here while the tween still runs; left alive, it would hide characters again.
    _typing.Kill();
    _txtContents->SetVisibleCharacters(Label::ALL);
    _isTyping = false;
    _textUpdateComplete = true;
    NextEnable(inShowsNext);
}

void DialoguePopup::OnUpdate()
{
    _delayTime -= Clock::Delta();
    if (_hidingBody && _delayTime <= 0)
        End();
}

void DialoguePopup::End()
{
    _hidingBody = _textUpdateComplete = false;
    // `_exit` is set before the event goes out, so a handler may begin the next line at once.
    if (!std::exchange(_exit, true))
        OnEndDialogue();
}

void DialoguePopup::PrevClose()
{
    _isLeaving = true;
    End();
}

// ---- Taps. Between two pages, and two lines, they mean nothing

void DialoguePopup::OnNextBtnClicked()
{
    PlaySound("UI_Next", "sfx_ui");
    ShowNext();
}

void DialoguePopup::ShowNext()
{
    if (_isTyping) {
        CompletePage(true);
    } else if (_textUpdateComplete && !_remainString.empty()) {
        CalcContentsText();
    } else if (_textUpdateComplete) {
        // A minimum of 3 seconds read in 2 leaves one second with the body hidden, and `OnUpdate`
        // then ends the line.
        _hidingBody = true;
        HideBody();
        if (_delayTime <= 0)
            End();
    }
}

void DialoguePopup::Skip()
{
    if (_isTyping)
        CompletePage(false);
    else if (_textUpdateComplete)
        _remainString.empty() ? End() : CalcContentsText();
}

void DialoguePopup::SkipScript()
{
    if (_talkSound)
        _talkSound->Stop();
}

// ---- The speakers

const ServerStatics::Character* DialoguePopup::RowOf(std::string_view inCharacterId)
{
    return Statics::Instance().character.Find(inCharacterId);
}

std::string DialoguePopup::GetResourceId(std::string_view inCharacterId)
{
    return RowOf(inCharacterId) ? RowOf(inCharacterId)->resource_id : "";
}

void DialoguePopup::PlayCharacterAnimation(Figure& ioFigure, std::string_view inCharacterId,
                                           std::string_view inName, bool inLoop)
{
    if (ioFigure.HasAnimation(inName))
        ioFigure.SetAnimation(inName, inLoop);
    else
        Log::Error(
            Text::Format("Dialog 팝업의 {0} 캐릭터에 {1} 애니메이션이 없습니다.", inCharacterId, inName));
}
