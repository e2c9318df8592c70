#include "worldmap/hud/WorldMapWaitAMinute.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"

COMPONENT(WorldMapWaitAMinute);

namespace {
/// Parts that are missing are empty.
std::vector<std::string> PartsOf(std::string_view inText, size_t inCount)
{
    auto parts = Text::Split(inText, ':');
    parts.resize(inCount);
    return parts;
}
} // namespace

void WorldMapWaitAMinute::SpineAnimationInfo::Fields(FieldList& f)
{
    f("Key", Key)("Animation", Animation);
}

void WorldMapWaitAMinute::Fields(FieldList& f)
{
    f("_text", _text)("_animator", _animator)("_animInfos", _animInfos)("_bg", _bg)("_fadeChildren",
                                                                                    _fadeChildren);
}

void WorldMapWaitAMinute::Methods(MethodList& m)
{
    m("PlaySpineAnimations", &WorldMapWaitAMinute::PlaySpineAnimations);
    m("ChangeText", &WorldMapWaitAMinute::ChangeText)("Finish", &WorldMapWaitAMinute::Finish);
}

void WorldMapWaitAMinute::Play(Callback<> inCallback)
{
    // This takes the place of an earlier one, whose caller is told that it is over.
    std::exchange(_callback, std::move(inCallback))();
    sceneObject().SetActive(true);
    _animator->Play("Play");
    _bg->SetColor({1, 1, 1, 0});
    OnLateUpdate();
}

void WorldMapWaitAMinute::OnLateUpdate()
{
    _fadeChildren->SetAlpha(_bg->Alpha());
}

void WorldMapWaitAMinute::PlaySpineAnimations(std::string_view inEntries)
{
    for (const std::string& entry : Text::Split(inEntries, ',')) {
        const auto parts = PartsOf(entry, 3);
        if (const auto info = std::ranges::find(_animInfos, parts[0], &SpineAnimationInfo::Key);
            info != _animInfos.end())
            info->Animation->SetAnimation(parts[1], ExtensionMethod::BoolValue(parts[2]));
    }
}

void WorldMapWaitAMinute::ChangeText(std::string_view inKeyAndDots)
{
    const auto parts = PartsOf(inKeyAndDots, 2);
    const std::string dots(std::max(ExtensionMethod::IntValue(parts[1]), 0), '.');
    _text->SetText(ProjectExtensions::Locale(ProjectExtensions::Locale(parts[0]) + dots));
}

void WorldMapWaitAMinute::Finish()
{
    sceneObject().SetActive(false);
    std::exchange(_callback, {})();
}
