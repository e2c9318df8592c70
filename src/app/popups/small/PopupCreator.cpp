/*
 * Rolls the credits as a television show: a hand clicks, the set changes its picture, and a row of
 * up to three jobs and names appears. PrevOpen freezes both figures and blanks the text, and
 * Co_Credits then goes through the rows and closes the popup at the end. Each step waits for an
 * event of a figure, so the animations set the pace and their events must come for the routine to
 * go on.
 */
#include "app/popups/small/PopupCreator.h"
#include "engine/interface/Image.h"
#include "engine/interface/Stack.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupAttribute.h"

using ExtensionMethod::IsNullOrEmpty;

POPUP(PopupCreator, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupCreator");

namespace {
/// Plays an animation once, and waits for the next of the figure's events of one kind.
Routine Co_Play(Figure& ioFigure, const char* inAnimation, OnceEvent<const std::string&> Figure::*inUntil)
{
    const Tracked waiting;
    bool isThere = false;
    // PrevOpen has stopped the figures with a time scale of 0. Without this the animation would
    // stand still, its event wouldn't come, and the wait below wouldn't end.
    ioFigure.SetTimeScale(1);
    ioFigure.SetAnimation(inAnimation, false);
    (ioFigure.*inUntil).Add(&waiting, [&](const std::string&) { isThere = true; });
    co_await Until([&] { return isThere; });
}

std::string Written(const std::string& inValue)
{
    // The tables write a line break as a backslash and an n, which becomes a real one here. An
    // empty value stays empty and isn't looked up as a key.
    return IsNullOrEmpty(inValue) ? "" : Text::Replace(ProjectExtensions::Locale(inValue), "\\n", "\n");
}
} // namespace

void PopupCreator::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("lines", _lines)("IMG_tv", IMG_tv)("RT_CreatorGroup", RT_CreatorGroup);
    f("spine_tv", spine_tv)("spine_hand", spine_hand)("m_tv", m_tv);
}

void PopupCreator::PrevOpen()
{
    MrvPopup::PrevOpen();
    spine_tv->SetTimeScale(0);
    spine_hand->SetTimeScale(0);
    IMG_tv->SetEnabled(false);
    // An empty row clears the texts left in the template, so none of them is seen before the first
    // real row.
    ShowRow({});
}

Routine PopupCreator::Co_Credits()
{
    // The table may be replaced meanwhile.
    const auto rows = Statics::Instance().setting_creator;
    co_await Co_Play(*spine_hand, "in", &Figure::Completed);
    co_await Co_Zap("on");
    size_t shown = 0;
    for (const auto& [id, row] : rows) {
        // There may be fewer pictures than rows. Co_Zap has switched the picture off, so a row
        // beyond the last picture runs without one.
        if (shown < m_tv.size()) {
            IMG_tv->SetEnabled(true);
            IMG_tv->SetSprite(m_tv[shown]);
        }
        ShowRow(row);
        co_await Seconds{2};
        // The count goes up before it is compared. With three rows the set plays "on", "change",
        // "change" and "off", the last after the third row.
        co_await Co_Zap(++shown == rows.size() ? "off" : "change");
    }
    co_await Co_Play(*spine_hand, "out", &Figure::Completed);
    co_await Seconds{0.5f};
    Exit();
}

Routine PopupCreator::Co_Zap(const char* inTvAnimation)
{
    // Waits for the mark inside "click", not for its end, so the picture goes off at the moment
    // marked in the hand's movement.
    co_await Co_Play(*spine_hand, "click", &Figure::Marked);
    IMG_tv->SetEnabled(false);
    co_await Co_Play(*spine_tv, inTvAnimation, &Figure::Completed);
}

void PopupCreator::ShowRow(const ServerStatics::SettingCreator& inRow)
{
    const std::pair<std::string, std::string> credits[] = {
        {inRow.job1, inRow.name1}, {inRow.job2, inRow.name2}, {inRow.job3, inRow.name3}};
    const std::string player = Services.SignedInUser().value_or(GameServices::SocialUser()).GetNickname();
    // Uses one entry of _lines per credit, so the template must supply at least three.
    for (size_t i = 0; i < std::size(credits); ++i) {
        const auto& [job, name] = credits[i];
        const Line& line = _lines[i];
        line.job->SetText(Written(job));
        // Names may hold the gap "[user_name]", which puts the player himself into the credits,
        // under his nickname.
        line.name->SetText(Text::Replace(Written(name), "[user_name]", player));
        // The first line has no space above it, and is always shown.
        if (line.space)
            for (SceneObject* part : {line.space.Get(), &line.job->sceneObject(), &line.name->sceneObject()})
                part->SetActive(!IsNullOrEmpty(job) && !IsNullOrEmpty(name));
    }
    // Comes after the lines are shown or hidden, so that the group is laid out for those that are
    // left.
    RT_CreatorGroup->Arrange();
}
