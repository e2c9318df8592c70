#pragma once
#include "engine/SceneObject.h"
#include <map>

class Animator;
class Figure;
class Label;

/// The toasts. The key of each one's text is its name.
enum class IndicatorText {
    INDICATOR_SEND_HEART,
    INDICATOR_SEND_HEART_ONLY,
    INDICATOR_REQUEST_HEART,
    INDICATOR_REQUEST_HEART_ONLY,
    INDICATOR_INVITE_FRIEND,
    INDICATOR_INVITE_FRIEND_ONLY,
    INDICATOR_MSG_SEND_FAIL_ONLY_DENY,
    INDICATOR_MSG_SEND_FAIL_DENY,
    INDICATOR_MSG_SEND_FAIL_ONLY_EXCEED,
    INDICATOR_MSG_SEND_FAIL_EXCEED,
    INDICATOR_BUY_COMPLETE,
    INDICATOR_BGM_ON,
    INDICATOR_BGM_OFF,
    INDICATOR_SFX_ON,
    INDICATOR_SFX_OFF,
    TEST_MODE_ON,
    TEST_MODE_OFF,
};
/// What a toast's text may have a gap for: "[user_name]".
enum class IndicatorParam { user_name, item_name, item_count, user_count };

/// A short word at the top of the screen, which comes and goes by itself and takes no finger.
///
///     IndicatorUI::Instance().Show(IndicatorText::INDICATOR_SEND_HEART_ONLY, {{IndicatorParam::user_name,
///     name}});
class IndicatorUI : public Component {
public:
    using Params = std::map<IndicatorParam, std::string>;

    /// There is one, over all scenes.
    static IndicatorUI& Instance();
    static void CreateInstance() { Instance(); }

    /// In place of the one before. Values are keys of texts, or finished texts.
    void Show(IndicatorText inContent, const Params& inParam = {});
    void OnSpeakerAnimationPlay();
    /// What it has said last.
    const std::string& GetText() const;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<Label> TXT_content;
    Ref<Animator> m_animator;
    Ref<RectTransform> RT_base;
    Ref<Figure> m_speaker;
};
