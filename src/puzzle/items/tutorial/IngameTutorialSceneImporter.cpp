/*
 * Turns a lesson's JSON into a list of scenes. The text comes from a file in the package or from a
 * stage's packed data, and both ways meet in `Parse`, which also notes the turn at which the
 * lesson begins. `Parse` therefore has to run before `BeginTurn` tells anything about a lesson.
 * Each scene is then built part by part, and parts that aren't written stay empty.
 */
#include "puzzle/items/tutorial/IngameTutorialSceneImporter.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Package.h"
#include "puzzle/level/StageFileImporter.h"

namespace {
using Scene = IngameTutoSceneData;

// Pairs a key with the method that takes its numbers. Another list of plain numbers needs just a
// row here and its adder in the scene.
constexpr struct {
    const char* key;
    void (Scene::*add)(int);
} NUMBER_LISTS[] = {
    {"swapped_index", &Scene::AddSwappedIndex},
    {"touchable_indice", &Scene::AddTouchableIndex},
    {"scene_transition_triggers", &Scene::AddSceneTransitionTrigger},
    {"predefined_process", &Scene::AddPredefinedProcess},
};

void ReadHoles(const Json& inNode, Scene& ioScene)
{
    // One hole serves both loops, as `Init` sets all of it. The first list gives holes as large as
    // a cell, the second may give their sizes; a cell named in both gets two holes.
    InGameTutoPunchInfoData hole;
    for (const Json& index : inNode["punch_indice"].Items()) {
        hole.Init(index.Int());
        ioScene.AddPunchInfo(hole);
    }
    for (const Json& each : inNode["punch_info"].Items()) {
        hole.Init(each);
        ioScene.AddPunchInfo(hole);
    }
}

HintInfo ReadHint(const Json& inNode)
{
    HintInfo hint;
    hint.TargetIndex = inNode["src"].Int();
    hint.IndexToSwap = inNode["dst"].Int();
    // Without a source the rest is dropped for a hint with both cells at 0. A source of 12 alone
    // makes a special block, and "matched_indice" is ignored. With source 12 and target 13 it is a
    // swap, and the matched cells are marked.
    if (!inNode.Has("src"))
        return {.TargetIndex = 0, .IndexToSwap = 0};
    hint.IsSpecialBlock = !inNode.Has("dst");
    if (!hint.IsSpecialBlock)
        for (const Json& index : inNode["matched_indice"].Items())
            hint.SetMatchIndex(index.Int());
    return hint;
}

// An absent node leaves the optional empty, which is how a scene tells that it lacks the part.
// Otherwise `Init` starts from a fresh part with its defaults.
template <class Part> void ReadPart(const Json& inNode, std::optional<Part>& outPart)
{
    if (!inNode.IsNothing())
        outPart.emplace().Init(inNode);
}

template <class Bubble> void ReadBubble(const Json& inNode, std::optional<Bubble>& outBubble)
{
    // Only a bubble that is written without its text is worth a warning; one that is absent goes
    // on to `ReadPart`, which does nothing.
    if (!inNode.IsNothing() && !inNode.Has("text_id"))
        Log::Warning("A bubble of a lesson has no \"text_id\", and is left out");
    else
        ReadPart(inNode, outBubble);
}
} // namespace

IngameTutorialSceneImporter::Scenes IngameTutorialSceneImporter::Import(int inId)
{
    // Lesson 7 is read from "ingame_tuto_scene_7.json" in that folder. If there is no such file
    // the list is empty.
    const std::string path = Text::Format("Json/InGameTutorial/ingame_tuto_scene_{0}", inId);
    const auto text = Package::Read(path, ".json");
    return text ? Parse(Json::Parse(*text, path)) : Scenes();
}

IngameTutorialSceneImporter::Scenes
IngameTutorialSceneImporter::ImportByCompressedData(std::string_view inData)
{
    // Covers unpacking and parsing alike: a `std::runtime_error` from either is logged and ends as
    // an empty list. Other kinds of exception pass through.
    try {
        return Parse(StageFileImporter::Unpack(inData));
    } catch (const std::runtime_error& error) {
        Log::Error(error.what());
        return {};
    }
}

IngameTutorialSceneImporter::Scenes IngameTutorialSceneImporter::Parse(const Json& inNode)
{
    const int id = inNode.Has("id") ? inNode["id"].Int() : -1;
    // Set in each call, also when the key is absent, so the turn of a lesson read earlier can't
    // remain. A written 0 stays 0 and isn't taken for the start of the stage.
    _beginTurn = inNode.Has("begin_turn") ? inNode["begin_turn"].Int() : -1;
    Scenes scenes;
    for (const Json& scene : inNode["scene_datas"].Items())
        scenes.push_back(ParseSceneData(scene, id));
    return scenes;
}

IngameTutoSceneData IngameTutorialSceneImporter::ParseSceneData(const Json& inNode, int inTutoId)
{
    Scene scene{.TutoId = inTutoId};
    scene.Delay = inNode["delay"].Float();
    scene.TransitionLockingTime = inNode["scene_transition_locking_time"].Float();
    // Has to come before `DimmedRequired` is read below: `AddPunchInfo` turns it on, and the value
    // from the file must be the one that stays.
    ReadHoles(inNode, scene);
    for (const auto& list : NUMBER_LISTS)
        for (const Json& number : inNode[list.key].Items())
            (scene.*list.add)(number.Int());
    if (inNode.Has("hint_info"))
        scene.HintInfo = ReadHint(inNode["hint_info"]);
    for (const Json& pulse : inNode["block_punch_scale"].Items())
        scene.AddBlockPunchScale(pulse["index"].Int(), pulse["scale"].Float());
    ReadBubble(inNode["normal_bubble"], scene.NormalBubble);
    ReadBubble(inNode["special_bubble"], scene.SpecialBubble);
    ReadPart(inNode["image_tuto_popup"], scene.ImagePopupData);
    ReadPart(inNode["character"], scene.CharacterData);
    ReadPart(inNode["finger"], scene.FingerData);
    // Holes alone don't dim.
    scene.DimmedRequired = inNode["dimmed_required"].Bool();
    scene.IsConnectedDimmed = inNode["is_connected_dimmed"].Bool();
    scene.AutoClose = inNode["auto_close"].Bool();
    return scene;
}
