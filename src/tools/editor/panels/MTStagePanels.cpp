/*
 * Edits a level's gravity arrows, robot cleaner and rain through texts of comma-separated items.
 * The gravity and cleaner panels fill their fields from the level when they open and write them
 * back when they are hidden; the rain field is filled from outside and writes when its value
 * changes. Cells and links are added to what the level already holds, so taking one out of a text
 * doesn't take it out of the level. For the gravity effect the starting cells must be saved before
 * the links, which are read only when the level has effect data.
 */
#include "tools/editor/panels/MTStagePanels.h"
#include "foundation/helpers/StringHelper.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/rules/GravityManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTTabKeyManager.h"
#include "tools/editor/board/MTBoardHandler.h"

COMPONENT(MTGravityEffectSettingLayer);
COMPONENT(MTRobotCleanerSettingLayer);
COMPONENT(MTWeatherLayer);

using Editor::Level;

namespace {
// Draws the arrows of the base class as effects under the board's "Effects" object, and never
// holds them back. The angle is cut to whole degrees.
class PreviewArrows : public GravityEffector {
public:
    using GravityEffector::GravityEffector;

private:
    void ShowArrow(int inIndex, float inDegrees) override
    {
        EffectPool::It().Play(EInGameEffect::GRAVITY_DIRECTION, Editor::Board().sceneObject().Find("Effects"),
                              Coordinate::ToBlockPosition(inIndex), "FX1_gravity1", int(inDegrees));
    }
    bool IsHeldBack() const override { return false; }
};

/// False at the first thing that is no number; the links before it stay.
bool AddLinks(std::string_view inEntry)
{
    // "14-25:26" splits into "14" and "25:26", which adds the links 14 to 25 and 14 to 26.
    const auto sides = Text::Split(inEntry, '-');
    if (sides.size() < 2 || !Text::ToInt(sides[0]))
        return false;
    for (const std::string& to : Text::Split(sides[1], ':')) {
        // "14-25:x" has already added 14 to 25 when it fails here.
        if (!Text::ToInt(to))
            return false;
        Level().GravityEffectData.AddAtoBIndex(*Text::ToInt(sides[0]), *Text::ToInt(to));
    }
    // An entry such as "14-" names no target and counts as wrong, even if the loop had nothing to
    // test.
    return !sides[1].empty();
}

/// A cell of -1 stands for none.
void AddCleanerCells(std::vector<int> inIndice, void (StageData::*inAdd)(int))
{
    // The list was passed by value, so only this copy loses its -1 entries: "5,-1,7" adds 5 and 7.
    // The member pointer decides which of the level's lists receives them.
    std::erase(inIndice, -1);
    for (const int index : inIndice)
        (Level().*inAdd)(index);
}
} // namespace

// ---- The gravity effect

void MTGravityEffectSettingLayer::Fields(FieldList& f)
{
    f("startingIndice", _ifStartingIndice)("aToBIndice", _ifAtoBIndice);
}

void MTGravityEffectSettingLayer::Methods(MethodList& m)
{
    m("SaveData", &MTGravityEffectSettingLayer::SaveData)("Simulate", &MTGravityEffectSettingLayer::Simulate);
}

void MTGravityEffectSettingLayer::Activate()
{
    sceneObject().SetActive(true);
    _ifStartingIndice->Focus();
}

void MTGravityEffectSettingLayer::OnShow()
{
    LoadStartingIndice();
    LoadAtoBIndice();
}

void MTGravityEffectSettingLayer::OnHide()
{
    SaveData();
    MTLogManager::It().Log("gravity effect data is saved");
}

void MTGravityEffectSettingLayer::LoadStartingIndice()
{
    // Without effect data the field keeps the text it had; only ClearData empties it.
    if (Level().GravityEffectData.HasEffectData())
        _ifStartingIndice->SetTextSilently(MTText::ListOf(Level().GravityEffectData.StartingIndice()));
}

void MTGravityEffectSettingLayer::LoadAtoBIndice()
{
    std::string text;
    // One start with several targets becomes one item: 14 with 25 and 26 gives "14-25:26", the
    // form that AddLinks takes apart.
    for (const auto& [from, to] : Level().GravityEffectData.AtoBIndice())
        MTText::Append(text, Text::Format("{0}-{1}", from, StringHelper::ListToString(to, ":")));
    if (Level().GravityEffectData.HasEffectData())
        _ifAtoBIndice->SetTextSilently(text);
}

void MTGravityEffectSettingLayer::SaveData()
{
    // The order matters: an empty first field clears the effect data, and SaveAtoBIndice then
    // skips its links.
    SaveStartingIndice();
    SaveAtoBIndice();
}

void MTGravityEffectSettingLayer::SaveStartingIndice()
{
    if (_ifStartingIndice->GetText().empty())
        Level().GravityEffectData.Clear();
    for (const int index : MTText::NumbersIn(_ifStartingIndice->GetText()))
        Level().GravityEffectData.AddStartingIndex(index);
}

void MTGravityEffectSettingLayer::SaveAtoBIndice()
{
    const std::string& text = _ifAtoBIndice->GetText();
    // all_of stops at the first wrong entry. "14-25,x,30-41" keeps the link from 14 to 25, logs
    // the error and never reaches 30-41.
    if (Level().GravityEffectData.HasEffectData() && !text.empty() &&
        !std::ranges::all_of(Text::Split(text, ','), AddLinks))
        MTLogManager::It().Log("AtoB data is wrong");
}

void MTGravityEffectSettingLayer::Simulate()
{
    // The former preview goes before the effect data it was built from are written again. It also
    // stays gone when there turns out to be nothing to show.
    _gravityEffector.reset();
    GravityManager::It().Init();
    // Saved first, so the preview shows what is in the fields now and not what was last stored.
    SaveData();
    if (!Level().GravityEffectData.HasEffectData())
        return;
    _gravityEffector = std::make_unique<PreviewArrows>(Editor::Board(), Level().GravityEffectData);
    _gravityEffector->ShowEffect();
}

void MTGravityEffectSettingLayer::ClearData()
{
    // Only the texts and the preview go; the level keeps its data here. A later SaveData finds the
    // first field empty and clears them.
    _ifStartingIndice->SetTextSilently("");
    _ifAtoBIndice->SetTextSilently("");
    _gravityEffector.reset();
}

// ---- The robot cleaner

void MTRobotCleanerSettingLayer::Fields(FieldList& f)
{
    f("maxValue", _ifMaxValue)("indiceToCreate", _ifIndiceToCreate)("forbiddenIndice", _ifForbiddenIndice);
}

void MTRobotCleanerSettingLayer::Methods(MethodList& m)
{
    m("OnMaxValueChanged", &MTRobotCleanerSettingLayer::OnMaxValueChanged);
    m("OnIndiceToCreateChanged", &MTRobotCleanerSettingLayer::OnIndiceToCreateChanged);
    m("OnForbiddenChanged", &MTRobotCleanerSettingLayer::OnForbiddenChanged);
}

void MTRobotCleanerSettingLayer::OnCreate()
{
    // The object must also carry an MTTabTargets, whose changes are passed on to OnFieldChanged.
    GetComponent<MTTabTargets>()->OnChanged = {this, &MTRobotCleanerSettingLayer::OnFieldChanged};
}

void MTRobotCleanerSettingLayer::Activate()
{
    const StageData& level = Level();
    sceneObject().SetActive(true);
    // Written exactly, because hiding the panel reads the text back and a rounded one would change
    // the level's value.
    _ifMaxValue->SetTextSilently(Text::FromNumberExactly(level.RobotCleanerMaxValue));
    const std::vector<int>& cells = level.GetIndiceToCreateCleaner();
    // An empty list is shown as "-1", since that is the text on which OnIndiceToCreateChanged
    // clears the list; an empty text would only add nothing.
    _ifIndiceToCreate->SetTextSilently(cells.empty() ? "-1" : MTText::ListOf(cells));
    _ifForbiddenIndice->SetTextSilently(MTText::ListOf(level.GetCleanerForbiddenIndice()));
    _ifMaxValue->Focus();
}

void MTRobotCleanerSettingLayer::SaveData()
{
    OnMaxValueChanged();
    OnIndiceToCreateChanged();
    OnForbiddenChanged();
}

void MTRobotCleanerSettingLayer::OnMaxValueChanged()
{
    if (_ifMaxValue->GetText().empty())
        return;
    const auto value = Text::ToFloat(_ifMaxValue->GetText());
    // A number that is infinite or not a number is refused like a text that can't be read.
    if (!value || !std::isfinite(*value))
        return MTLogManager::It().LogError("Count value is wrong");
    // A negative value is passed over without a log line and the level keeps its old one; zero is
    // accepted.
    if (*value < 0)
        return;
    Level().RobotCleanerMaxValue = *value;
    MTLogManager::It().Log("Max value has changed");
}

void MTRobotCleanerSettingLayer::OnIndiceToCreateChanged()
{
    // Only the exact text "-1" clears. "-1,5" drops the -1 and adds 5 to the cells already there.
    if (_ifIndiceToCreate->GetText() == "-1")
        return Level().ClearIndexToCreateCleaner();
    AddCleanerCells(MTText::NumbersIn(_ifIndiceToCreate->GetText()), &StageData::AddIndexToCreateCleaner);
    MTLogManager::It().Log("IndiceToCreate value has changed");
}

void MTRobotCleanerSettingLayer::OnForbiddenChanged()
{
    if (_ifForbiddenIndice->GetText().empty())
        return Level().ClearCleanerForbiddenIndice();
    AddCleanerCells(MTText::NumbersIn(_ifForbiddenIndice->GetText()), &StageData::AddCleanerForbiddenIndex);
    MTLogManager::It().Log("ForbiddenIndice value has changed");
}

void MTRobotCleanerSettingLayer::OnFieldChanged(Ref<InputField> inField)
{
    // The maximum is a single value and not a list of cells, so its field is left out even when
    // its text reads as a list.
    if (const auto cells = StringHelper::StringToList(inField->GetText(), ',');
        cells && inField != _ifMaxValue)
        AddCleanerCells(*cells, inField == _ifIndiceToCreate ? &StageData::AddIndexToCreateCleaner
                                                             : &StageData::AddCleanerForbiddenIndex);
}

void MTRobotCleanerSettingLayer::ClearData()
{
    // The level is not touched. If SaveData follows, the empty maximum is ignored, while the empty
    // forbidden field clears its list.
    for (const auto& field : {_ifMaxValue, _ifIndiceToCreate, _ifForbiddenIndice})
        field->SetTextSilently("");
}

// ---- Rain

void MTWeatherLayer::Methods(MethodList& m)
{
    m("OnRainyTurnValueChanged", &MTWeatherLayer::OnRainyTurnValueChanged);
}

const std::string& MTWeatherLayer::GetRainyTurnText() const
{
    return GetComponent<InputField>()->GetText();
}

void MTWeatherLayer::SetRainyData(const StageData& inLevel)
{
    std::string text;
    for (const auto& [first, second] : inLevel.WeatherData->RainyTurn)
        MTText::Append(text, Text::Format("{0}:{1}", first, second));
    GetComponent<InputField>()->SetTextSilently(text);
}

void MTWeatherLayer::OnRainyTurnValueChanged()
{
    if (GetRainyTurnText().empty())
        return;
    // The spans are collected first and written together, so one wrong item leaves the level's
    // rain as it was: "10:5,3:3" stops at "3:3" and stores neither.
    std::vector<WeatherData::Span> spans;
    for (const std::string& item : MTText::ItemsOf(GetRainyTurnText())) {
        const auto ends = StringHelper::StringToList(item, ':');
        // Two different numbers are needed, as a span with equal ends has no length. The test for
        // a last colon refuses "10:5:" even if the list comes out with two numbers.
        if (!ends || ends->size() != 2 || item.ends_with(':') || ends->front() == ends->back())
            return MTLogManager::It().LogError(Text::Format("Rainy turn is wrong at {0}", item));
        spans.push_back({ends->front(), ends->back()});
    }
    Level().WeatherData.Edit().SetRainyTurn(spans);
    MTLogManager::It().Log(Text::Format("Rainy turn saved :: {0}", GetRainyTurnText()));
}
