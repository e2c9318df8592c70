#include "base/HeardLog.h"
#include "engine/files/Package.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/script/BaseScriptEventData.h"
#include "tools/map/MapCheck.h"
#include "tools/map/TiledValidation.h"
#include "tools/picker/FileBrowser.h"
#include "tools/story/MissionEditor.h"
#include "tools/story/ScriptEventGraph.h"
#include "tools/town/DebugLines.h"
#include "tools/town/TownTools.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include <set>

namespace {
std::string Words(std::string_view inLabel)
{
    return Scenes::FindObject(inLabel)->GetComponent<Label>()->GetText();
}

class SidePanel : public PlayedTown {
protected:
    SidePanel()
    {
        TownTools::LayOver(Scenes::ActiveName());
        FrameLoop::Step();
        Tap("BTN_tools");
    }
};

/// Nobody has logged in.
class ContentTools : public PlayedGame {
protected:
    template <class Tool> static Tool& Open(std::string_view inScene)
    {
        Scenes::Load(inScene);
        RunUntil([] {
            return Scenes::FindComponent<Tool>() && Scenes::FindComponent<Tool>()->IsActiveAndEnabled();
        });
        FrameLoop::Steps(2);
        return *Scenes::FindComponent<Tool>();
    }

    /// The only file of a folder of its own.
    static std::string Pick(std::string_view inBytes)
    {
        const std::string folder = Disk::CacheFolder() + "/maps";
        Disk::Write(folder + "/town.json", inBytes);
        Tap("load");
        const auto picker = Scenes::FindComponent<FileBrowser>();
        picker->SetDirectory(folder);
        FrameLoop::Steps(2);
        Tap("FileBrowser/window/panel/card/list/Viewport/Content/" +
            Scenes::FindObject("FileBrowser/window/panel/card/list/Viewport/Content")->Child(0).Name());
        Tap("BTN_pick");
        return folder + "/town.json";
    }
};
} // namespace

TEST_F(ContentTools, OurMapAgreesWithTheTableAndASpoiledOneDoesNot)
{
    Open<TiledValidation>("MapValidation");
    const std::string ours = *Package::Read("Json/TiledWorldMap/TestMapData", ".json");
    const HeardLog quiet;
    const std::pair<std::string, std::string> REPORTS[] = {
        {ours.substr(0, 999), Tiled::UNSUPPORTED_FILE},
        {"hello", Tiled::UNSUPPORTED_FILE},
        {ours, ""},
        {Text::Replace(ours, "\"Area\"", "\"building\""), Tiled::UNSUPPORTED_FILE},
        {Text::Replace(ours, "\"SEAL\"", "\"WALRUS\""),
         "SEAL가 building layer에 존재하지 않습니다.(From Static)\n"
         "SEAL가 building size layer에 존재하지 않습니다.(From Static)\n"
         "WALRUS가 Static에 존재하지 않습니다.(From building)\n"
         "WALRUS가 Static에 존재하지 않습니다.(From size)\n"},
    };
    for (const auto& [map, report] : REPORTS) {
        Pick(map);
        EXPECT_EQ(Words("log"), report);
    }
    Save("tools-validation");
}

TEST_F(ContentTools, APickedPathIsRememberedAndTheGameStarts)
{
    Open<TiledLoadDataUI>("MapPath");
    const std::string file = Pick("{}");
    EXPECT_EQ(Scenes::ActiveName(), ResourceName::SCENE_TITLE);
    Open<TiledLoadDataUI>("MapPath");
    EXPECT_EQ(Words("Panel/path/label"), file);
    Save("tools-path");
}

TEST_F(ContentTools, MissionsAreFoundByIdOrName)
{
    const auto& list = Open<MissionEditorScrollView>("MissionBrowser");
    const auto found = [&](std::string_view inText) {
        Scenes::FindObject("search")->GetComponent<InputField>()->SetText(inText);
        FrameLoop::Steps(2);
        std::set<std::string> ids;
        for (const auto& cell : list.sceneObject().GetComponentsBelow<MissionEditorScrollViewCell>())
            if (cell->IsActiveAndEnabled())
                ids.insert(cell->sceneObject().Find("_textId")->GetComponent<Label>()->GetText());
        return ids;
    };
    Save("tools-missions");
    const std::set<std::string> mailbox = {"AREA01_MAILBOX"};
    EXPECT_EQ(found("01_mailb"), mailbox);
    EXPECT_EQ(found(Text::ToUpper(ProjectExtensions::Locale("AREA01_MAILBOX"))), mailbox);
    EXPECT_TRUE(found("no such thing").empty());
    EXPECT_TRUE(found("").contains("AREA01_ARRIVAL"));
}

TEST_F(SidePanel, TheGraphFollowsASceneAsItPlays)
{
    EXPECT_EQ(CameraUtil::Camera->Viewport(), (Rect{0, 0, 0.7f, 1}));
    Scenes::FindObject("_fileNamefield")->GetComponent<InputField>()->SetText("MAILBOX");
    Tap("_playButton");
    const auto& story = MissionScriptEventManager::Instance();
    const auto content = Scenes::FindObject("_graph/Viewport/Content");
    const auto boxes = content->GetComponentsBelow<ScriptEventGraphNode>();
    ASSERT_EQ(boxes.size(), story.PlayDataList().size());
    const auto placeOf = [](auto& inBox) { return inBox->sceneObject().rectTransform().AnchoredPosition(); };
    size_t links = 0;
    for (const auto& box : boxes)
        for (const auto& other : boxes) {
            EXPECT_TRUE(box == other || placeOf(box) != placeOf(other));
            if (box->CheckLinkingTarget(other->id())) {
                EXPECT_LT(placeOf(box).y, placeOf(other).y);
                ++links;
            }
        }
    EXPECT_EQ(content->GetComponentsBelow<ScriptEventGraphLine>().size(), links);

    RunUntil([&] { return story.CompletePlayDataIds().size() > 2 && !story.PlayingPlayDataIds().empty(); });
    FrameLoop::Steps(20);
    Save("tools-graph");
    const auto boxOf = [&](int64_t inId) {
        return *std::ranges::find(boxes, inId, [](auto& box) { return box->id(); });
    };
    EXPECT_EQ(boxOf(story.CompletePlayDataIds()[0])->GetComponent<Image>()->GetColor(), (Color{0, 1, 0, 1}));
    const auto playing = boxOf(story.PlayingPlayDataIds().back());
    EXPECT_EQ(content->rectTransform().AnchoredPosition().y, -placeOf(playing).y);
    RunUntil([&] { return LeaveTalk(), !story.playingEvent(); });

    // A click alone changes nothing; what is typed does.
    BaseScriptEventData& event = *story.PlayDataList().begin()->second;
    event.eventId = 5'000'000'000;
    Tap("_resetButton");
    const auto box = content->GetComponentBelow<ScriptEventGraphNode>();
    const auto edit = [&](const char* inField, std::optional<std::string> inText) {
        const auto field = box->sceneObject().Find(inField)->GetComponent<InputField>();
        field->Focus();
        field->SetText(inText.value_or(field->GetText()));
        field->EndEditing();
    };
    edit("_textId", {});
    EXPECT_EQ(event.eventId, 5'000'000'000);
    edit("_textId", "2147483648");
    edit("_textTriggerIds", "12,x,7");
    EXPECT_EQ(event.eventId, 0);
    EXPECT_EQ(event.triggerEventIds, (std::vector<int64_t>{12, 7}));

    Scenes::FindObject("TownTools")->DestroyNow();
    EXPECT_EQ(CameraUtil::Camera->Viewport(), (Rect{0, 0, 1, 1}));
}

TEST_F(SidePanel, LinesAndReadOutsTellWhereNobodyCanWalk)
{
    Tap("TAB_lines");
    Tap("Lines/grid");
    EXPECT_EQ(DebugLines::All().size(), 2 * 2 * 99u);
    Tap("Lines/grid");
    for (const char* overlay : {"blocked", "areas", "cell", "follower"})
        Tap(std::string("Lines/") + overlay);

    const auto house = Things().GetObject("HOUSE");
    const TileIndexer blocked = house->GridPos() + house->BlockedAreaIndexList()[0];
    const auto readAt = [](TileIndexer inCell) {
        const Vec2 place = ExtensionMethod::ConvertToWorldPosition(inCell, 0).XY();
        LookAt(place);
        Input::Move(CameraUtil::Camera->WorldToScreen(place).XY());
        FrameLoop::Steps(2);
        return Words("ReadOuts/cell");
    };
    EXPECT_EQ(readAt(blocked), Text::Format("{0},{1} - Not Available", blocked.x, blocked.y));
    const Vec2 corner = ExtensionMethod::ConvertToWorldPosition(blocked, 0).XY() - Vec2{0, 17};
    EXPECT_TRUE(std::ranges::any_of(DebugLines::All(),
                                    [&](auto& inLine) { return (inLine.from - corner).Length() < 0.5f; }));
    const TileIndexer free =
        ExtensionMethod::ConvertToIndex(WorldMapUserFlagDataManager::Instance().CameraIndex());
    EXPECT_EQ(readAt(free), Text::Format("{0},{1}", free.x, free.y));
    Save("tools-lines");
}
