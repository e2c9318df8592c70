#include "LongRun.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "story/PlayedStory.h"
#include "story/talk/DialoguePopup.h"
#include "worldmap/map/MapData.h"

namespace {
struct Showing {
    const char *name, *locale;
    int width, height;
};
void PrintTo(const Showing& inShowing, std::ostream* outText)
{
    *outText << inShowing.name;
}

/// Must be known before the game begins.
struct InHisLanguage : testing::WithParamInterface<Showing> {
    InHisLanguage() { setenv("LC_ALL", GetParam().locale, true); }
};

/// Watches the scenes frame by frame, as somebody would who looks for slips. Under --long it watches all, and
/// leaves their strips in build/pictures/story.
class Staging : public InHisLanguage, public PlayedStory {
protected:
    Staging()
    {
        Show(GetParam().width, GetParam().height);
        std::filesystem::create_directories(_folder);
        Write("local begin, last = BeginEvent function BeginEvent(name) last = name begin(name) end "
              "function Loaded() return last end");
    }
    ~Staging() override { EXPECT_EQ(Text::Join(std::vector(_slips.begin(), _slips.end()), "\n"), ""); }

    void Watch()
    {
        for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList())
            WatchFriend(id, *who);
        _wasCovered = IsCovered();
    }
    void Shoot()
    {
        _framesSinceShot = 0;
        if (Rounds(0, 1))
            Screen::SavePicture(_folder / Text::Format("{0:000}-{1}.png", ++_shots, scene));
    }
    /// A picture each time that a mission waits for the player, and every so often between.
    void WatchMission()
    {
        Watch();
        const bool waits = Awaited() && (!Town().IsSkinSelectionActive() || _framesSinceShot > 60);
        if (waits || ++_framesSinceShot > 100)
            Shoot();
        if (waits) {
            WatchLine();
            GoOn();
            _places.clear();
        }
    }

    std::string scene;

private:
    static bool IsCovered()
    {
        const auto curtain = Town().sceneObject().Find("WorldMapUI/Fade");
        return curtain->IsActive() && curtain->GetComponent<CanvasGroup>()->Alpha() > 0.9f;
    }
    static bool IsSeen(Vec2 inPlace) { return View().CameraRect(1).Contains(inPlace); }
    void Slip(const std::string& inWho, const char* inWhat) { _slips.insert(scene + ": " + inWho + inWhat); }
    /// One step of a scene follows the other a frame later, and who ends a leg has turned already.
    void SlipIfItLasts(bool inIsWrong, const std::string& inWho, const char* inWhat)
    {
        int& frames = _slipFrames[inWho + inWhat];
        if ((frames = inIsWrong ? frames + 1 : 0) > 3)
            Slip(inWho, inWhat);
    }

    void WatchFriend(const std::string& inId, const CharacterObject& inWho)
    {
        const Vec2 place = inWho.transform().Position().XY();
        const Vec2 before = std::exchange(_places.try_emplace(inId, place).first->second, place),
                   way = place - before;
        if (!inWho.IsEnable()) {
            _places.erase(inId);
            return;
        }
        if (way.Length() > 40 && IsSeen(before) && !IsCovered() && !_wasCovered)
            Slip(inId, " is gone at once");

        const Figure& figure = *inWho.sceneObject().GetComponentBelow<Figure>();
        const std::string& motion = figure.AnimationName();
        const TileIndexer cell = ExtensionMethod::ConvertToIndex(inWho.isoTransform()->Position());
        const bool leaps = motion.starts_with("cheer1");
        SlipIfItLasts(!leaps && IsSeen(place) && !Things().GetTile(cell.x, cell.y)->walkable, inId,
                      " stands in a wall");

        const bool isBackwards =
            motion.starts_with("walk1") &&
            ((std::abs(way.x) > 1 && (way.x > 0) != (figure.transform().LocalScale().x < 0)) ||
             (std::abs(way.y) > 1 && (way.y > 0) != motion.ends_with("_back")));
        SlipIfItLasts(isBackwards, inId, " walks backwards");
    }
    void WatchLine()
    {
        const auto talk = PopupManager::Instance().GetPopup<DialoguePopup>();
        if (!talk)
            return;
        const std::string script = *MRVLuaStateManager::Instance().Script()->Call({"Loaded"}).Text();
        const std::string& page = talk->sceneObject().FindAnywhere("text")->GetComponent<Label>()->GetText();
        for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList())
            for (int number = 1; number < 10; ++number) {
                const std::string key =
                    Text::Format("{0}_{1}_{2}", script, number, Text::Replace(id, "CHAR_", ""));
                if (Services.LocaleText(key) != page)
                    continue;
                if (!who->IsEnable() || !IsSeen(who->balloonPosition() - Vec2{0, 40}))
                    Slip(key, " is spoken by somebody who isn't seen");
                return;
            }
        Slip(page, ": is no whole line");
    }

    const std::filesystem::path _folder =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures/story" / GetParam().name;
    std::set<std::string> _slips;
    std::map<std::string, Vec2> _places;
    std::map<std::string, int> _slipFrames;
    int _shots = 0, _framesSinceShot = 0;
    bool _wasCovered = false;
};
} // namespace

TEST_P(Staging, NobodySlipsInAMission)
{
    for (const char* mission : OPENING)
        Play(scene = mission, [this] { WatchMission(); });
    for (int left = Rounds(0, 99); left > 0 && !NextMission().empty(); --left)
        Play(scene = NextMission(), [this] { WatchMission(); });
}

TEST_P(Staging, NobodySlipsInTheTownsOwnScenes)
{
    JumpTo("AREA02_LAST_LETTER");
    Life().StopIdleEvent();
    Write("function Own() local names = {} "
          "for name in pairs(ScriptSet) do if not name:find '^AREA' then names[#names + 1] = name end end "
          "table.sort(names) return names end");
    const LuaValue names = MRVLuaStateManager::Instance().Script()->Call({"Own"});
    for (int left = Rounds(2, 99); const LuaValue& name : names.Items()) {
        if (left-- == 0)
            break;
        scene = *name.Text();
        isOver = false;
        ASSERT_TRUE(Life().PlayScriptEvent({&Town(), [this](bool) { isOver = true; }}, scene, true)) << scene;
        int framesWithBubble = 0;
        RunUntil([&] {
            // The player looks on.
            for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList())
                if (Life().HasCharacterPlayingEventScirpt(id))
                    View().SetCameraPosition(who->transform().Position().XY());
            Watch();
            if (Town().BubbleUITransform()->ChildCount() > 0 && ++framesWithBubble % 170 == 40)
                Shoot();
            return isOver;
        });
    }
}

INSTANTIATE_TEST_SUITE_P(Story, Staging,
                         testing::Values(Showing{"en-20x9", "en_US", 1600, 720},
                                         Showing{"ko-4x3", "ko_KR", 1024, 768}));

using StagingOfPlaces = PlayedStory;

// Each wanders by himself, the others stay where they were left, and animals come by.
TEST_F(StagingOfPlaces, NobodyStandsBeforeAnother)
{
    struct Stand {
        std::string place;
        size_t seat;
        Vec2 cell;
        /// Who stands so far behind is seen. A deer is high.
        float height = 5;
    };
    std::vector<Stand> stands;
    constexpr size_t ANIMAL = SIZE_MAX;
    for (const auto& [kind, animal] : Town().Map().AnimalData)
        for (const auto& [cell, direction] : animal.positionList)
            stands.push_back({"a deer's or raccoon's place",
                              ANIMAL,
                              {float(cell.x), float(cell.y)},
                              kind == EWalkingAnimalType::DEER ? 7.f : 5.f});
    Write("function AllPlaces() return Places end");
    const LuaValue places = MRVLuaStateManager::Instance().Script()->Call({"AllPlaces"});
    for (const auto& [name, place] : places.Members()) {
        const auto cells = place.Items();
        for (size_t seat = 0; seat < cells.size(); ++seat) {
            Stand own{*name.Text(), seat, {}};
            ASSERT_TRUE(TextForm<Vec2>::Read(*cells[seat].Text(), own.cell));
            for (const Stand& other : stands) {
                const Vec2 way = own.cell - other.cell;
                const float across = std::abs(way.x - way.y), up = std::abs(way.x + way.y);
                EXPECT_TRUE(own.seat == other.seat ||
                            (own.place == other.place ? across >= 3 : across >= 2 || up >= other.height))
                    << "number " << own.seat + 1 << " at " << own.place << ", number " << other.seat + 1
                    << " at " << other.place;
            }
            stands.push_back(own);
        }
    }
}
