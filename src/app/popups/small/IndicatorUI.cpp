/*
 * Shows toasts on one shared object that is made at first use and kept across scenes. Show picks
 * the text by the enum's number, fills its gaps, fits the background to it and starts the
 * animation; a new toast simply overwrites the last. The two tables below and the enums in the
 * header are tied by position alone.
 */
#include "app/popups/small/IndicatorUI.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"

using ProjectExtensions::Locale;

COMPONENT(IndicatorUI);

namespace {
// Indexed by IndicatorText, so both lists need the same order and length: INDICATOR_BUY_COMPLETE
// is 10 and finds KEYS[10]. An entry added to one must be added to the other at the same place.
constexpr const char* KEYS[] = {"INDICATOR_SEND_HEART",
                                "INDICATOR_SEND_HEART_ONLY",
                                "INDICATOR_REQUEST_HEART",
                                "INDICATOR_REQUEST_HEART_ONLY",
                                "INDICATOR_INVITE_FRIEND",
                                "INDICATOR_INVITE_FRIEND_ONLY",
                                "INDICATOR_MSG_SEND_FAIL_ONLY_DENY",
                                "INDICATOR_MSG_SEND_FAIL_DENY",
                                "INDICATOR_MSG_SEND_FAIL_ONLY_EXCEED",
                                "INDICATOR_MSG_SEND_FAIL_EXCEED",
                                "INDICATOR_BUY_COMPLETE",
                                "INDICATOR_BGM_ON",
                                "INDICATOR_BGM_OFF",
                                "INDICATOR_SFX_ON",
                                "INDICATOR_SFX_OFF",
                                "TEST_MODE_ON",
                                "TEST_MODE_OFF"};
// Indexed by IndicatorParam in the same way: item_count is 2 and fills "[item_count]".
constexpr const char* GAPS[] = {"[user_name]", "[item_name]", "[item_count]", "[user_count]"};
} // namespace

IndicatorUI& IndicatorUI::Instance()
{
    static Ref<IndicatorUI> instance;
    // The template is built when there is no instance yet, and KeepAcrossScenes lets it outlast a
    // change of scene.
    if (!instance) {
        const auto object = Template::Instantiate("Prefabs/Indicator/IndicatorUI");
        object->KeepAcrossScenes();
        instance = object->GetComponent<IndicatorUI>();
    }
    // Done at each call, so a toast also shows after something has switched the object off.
    instance->sceneObject().SetActive(true);
    return *instance;
}

void IndicatorUI::Fields(FieldList& f)
{
    f("TXT_content", TXT_content)("m_animator", m_animator)("RT_base", RT_base)("m_speaker", m_speaker);
}

void IndicatorUI::Methods(MethodList& m)
{
    m("OnSpeakerAnimationPlay", &IndicatorUI::OnSpeakerAnimationPlay);
}

void IndicatorUI::Show(IndicatorText inContent, const Params& inParam)
{
    // Puts the speaker back to rest, in case the toast before was still playing "start1".
    m_speaker->SetAnimation("idle1", false);
    std::string text = Locale(KEYS[size_t(inContent)]);
    for (const auto& [gap, value] : inParam)
        text = Text::Replace(text, GAPS[size_t(gap)], Locale(value));
    TXT_content->SetText(text);
    // The width must be asked after the text is set. A text 200 wide gives a base of 315 by 75,
    // which leaves 115 for what surrounds the text.
    RT_base->SetSize({TXT_content->PreferredWidth() + 115, 75});
    m_animator->Play("show");
}

void IndicatorUI::OnSpeakerAnimationPlay()
{
    // Plays "start1" once and then "idle1" once; neither loops.
    m_speaker->SetAnimation("start1", false);
    m_speaker->AddAnimation("idle1", false);
}

const std::string& IndicatorUI::GetText() const
{
    return TXT_content->GetText();
}
