#include "base/Json.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/script/LuaState.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
/// Assets, a package and a store of a test's own.
struct Workshop {
    const fs::path folder = Disk::DataFolder() + "/art";

    void Write(const std::string& inFile, const std::string& inText) const
    {
        fs::create_directories((folder / "assets" / inFile).parent_path());
        std::ofstream(folder / "assets" / inFile) << inText;
    }

    std::optional<std::string> Read(const std::string& inFile) const { return Disk::Read(folder / inFile); }

    /// The faults that the build tells.
    std::string Build(const std::string& inCheckout = SOURCE_FOLDER) const
    {
        fs::create_directories(folder / "tmp");
        const std::string command = "cd \"" + folder.string() +
                                    "\" && ART_STORE=store TMPDIR=$PWD/tmp PATH=$PWD/tools:$PATH node "
                                    "--preserve-symlinks --preserve-symlinks-main \"" +
                                    inCheckout +
                                    "/scripts/art/build.js\" assets \"$PWD/package\" 2>&1 >/dev/null";
        FILE* build = popen(command.c_str(), "r");
        std::string told;
        for (char line[500]; fgets(line, sizeof line, build);)
            told += line;
        EXPECT_EQ(pclose(build) == 0, told.empty());
        EXPECT_TRUE(fs::is_empty(folder / "tmp"));
        return told;
    }
};
} // namespace

// Whoever draws or composes is told where a mistake is. Good files beside a bad one are made all the same.
TEST(Art, MistakesAreToldWithFileAndLine)
{
    const struct {
        std::string file, text, told;
    } FILES[] = {
        {"Unknown.art", "# Blocks\n\nyellow: lemon\nred: strawbery\n",
         "4: there is no drawing \"strawbery\""},
        {"Word.art", "yellow: lemon sise 40\n", "1: \"sise\" is no option"},
        {"Twice.art", "a: lemon\na: lemon\n", "2: there are two sprites \"a\""},
        {"Like.art", "like: Good hue 90\nyellow: lemon\nlike: Nowhere\n",
         "3: there is no recipe \"Nowhere\""},
        {"Uses.art", "a: broken\n", ""},
        {"drawings/broken.svg", "<svg width=\"9\" height=\"9\">\n<g>\n<rect></g></svg>\n",
         "3: expected 'rect' tag"},
        {"Short.abc", "X:1\nM:4/4\nL:1/4\nK:C\nV:1\nCDEF|\nV:2\nC|\n", "9: Track 2 is"},
        {"Bars.abc", "X:1\nM:4/4\nL:1/4\nK:C\nCDEF|CDE|CDEF|\n", "5: Track 0 Bar 2 has 3"},
        {"Some.models", "# Houses\nhut: hut\n", ""},
        {"Town/models/hut.pov", "#version 3.7;\n\nsphere { 0, Nowhere }\n", "3: "},
        {"Lost.models", "\nhut: shed\n", "2: there is no model \"shed\""},
        // As the renderer does over some drawings.
        {"Deadly.art", "yellow: lemon\nred: deadly\n", "2: drawing \"red\" broke down"},
        {"drawings/deadly.svg", "<svg width=\"9\" height=\"9\">{process.kill(process.pid, 9)}</svg>\n", ""},
        {"Some.story", "words.lua\nscenes.lua\n", ""},
        {"words.lua", "function scene() end\n", ""},
        {"scenes.lua", "scene()\nscen()\n", "2: attempt to call a nil value (global 'scen')"},
        {"Strange.txt", "?", " no step"},
        {"Good.art", "yellow: lemon size 20\n", ""},
    };
    Workshop workshop;
    for (const auto& file : FILES)
        workshop.Write(file.file, file.text);
    fs::create_symlink(fs::read_symlink("/proc/self/exe").parent_path() / "levels",
                       workshop.folder / "levels");
    const std::string told = workshop.Build();

    for (const auto& file : FILES) {
        if (file.told.empty())
            continue;
        EXPECT_NE(told.find(file.file + ":" + file.told), std::string::npos) << file.file << "\n" << told;
    }
    EXPECT_TRUE(workshop.Read("package/Good.png"));
}

// The smallest sheet for these would be wider than a device takes.
TEST(Art, AFullSheetIsPackedSoThatADeviceTakesIt)
{
    const Workshop workshop;
    workshop.Write("Full.art", "{a b c d e f g h}: lemon size 20 turn {1 2 3 4 5 6 7 8} box 520x550\n");
    EXPECT_EQ(workshop.Build(), "");
}

// A device keeps what it has from an address, so other bytes need another one.
TEST(Art, AddressesFollowTheirContent)
{
    Workshop workshop;
    workshop.Write("bundles.json", R"({"all": ["Things/"]})");
    workshop.Write("data_files.json", R"({"sound": "Things/Table.json", "lua": "Missing.txt"})");
    std::set<std::string> bundles, files;
    for (const char* added : {"Things/Table.json", "Things/Deep/More.xml", "Things/Table.json"}) {
        workshop.Write(added, std::string(bundles.size() + 1, '1'));
        ASSERT_EQ(workshop.Build(), "");
        bundles.insert(*workshop.Read("package/tables/assetbundle_url.json"));
        const Json rows = Json::Parse(*workshop.Read("package/tables/data_url.json"));
        ASSERT_EQ(rows.Items().size(), 1u);
        const std::string address = rows.Items()[0]["url"].Text();
        EXPECT_TRUE(workshop.Read(Text::Replace(address, "{server}", "package/served")));
        files.insert(address);
    }
    EXPECT_EQ(bundles.size(), 3u);
    EXPECT_EQ(files.size(), 2u);
}

// Where much else is done, the renderer may give up before it has begun.
TEST(Art, ModelsAreRenderedOnABusyMachine)
{
    Workshop workshop;
    workshop.Write("Some.models", "hut: hut flat\n");
    workshop.Write("Town/models/hut.pov", "#version 3.7;\nsphere { 0, 1 pigment { rgb 1 } }\n"
                                          "camera { orthographic location <0, 0, -9> right 4*x up 4*y }\n");
    workshop.Write("../tools/povray",
                   "#!/bin/sh\n[ -f \"$0.called\" ] && PATH=${PATH#*:} exec povray \"$@\"\n"
                   "touch \"$0.called\"\necho Timed out waiting for worker thread startup >&2\nexit 1\n");
    fs::permissions(workshop.folder / "tools/povray", fs::perms::owner_all);
    EXPECT_EQ(workshop.Build(), "");
    EXPECT_TRUE(workshop.Read("package/Some.png"));
}

// Many keep their games in a folder like this one.
TEST(Art, IsMadeInAFolderOfAnyName)
{
    const Workshop workshop{Disk::DataFolder() + "/Erika's 게임"};
    workshop.Write("Round.font", "@fontsource/fredoka/files/fredoka-latin-700-normal.woff\n");
    workshop.Write("Json/TiledWorldMap/Town.json", "{}");
    // Some systems complain about their settings whatever one starts.
    workshop.Write("../maps", "#!/bin/sh\necho a map\necho ggggggggg\necho hm >&2\n");
    fs::permissions(workshop.folder / "maps", fs::perms::owner_all);
    fs::create_directory_symlink(SOURCE_FOLDER, workshop.folder / "checkout");
    EXPECT_EQ(workshop.Build("checkout"), "");
    EXPECT_TRUE(workshop.Read("package/Round.ttf"));
    EXPECT_TRUE(workshop.Read("package/Json/TiledWorldMap/Town.txt"));
}

// Whoever begins another work tree may take along the package of the last one.
TEST(Art, ACopyMakesOnlyWhatChangesInIt)
{
    Workshop workshop;
    workshop.Write("yellow.art", "yellow: lemon size 20\n");
    workshop.Write("data_files.json", R"({"sound": "Table.json"})");
    workshop.Write("Table.json", "1");
    ASSERT_EQ(workshop.Build(), "");
    const Workshop copy{workshop.folder.string() + "-copy"};
    fs::copy(workshop.folder, copy.folder, fs::copy_options::recursive);

    const auto picture = copy.folder / "package/yellow.png";
    const auto madeAt = fs::last_write_time(picture);
    ASSERT_EQ(copy.Build(), "");
    EXPECT_EQ(fs::last_write_time(picture), madeAt);
    copy.Write("Table.json", "2");
    ASSERT_EQ(copy.Build(), "");
    constexpr char ADDRESSES[] = "package/tables/data_url.json";
    EXPECT_NE(copy.Read(ADDRESSES), workshop.Read(ADDRESSES));
}

TEST(Art, AStoreThatWasDamagedGivesTheSamePictures)
{
    Workshop workshop;
    workshop.Write("served/fruit.art", "pixels: 3\nyellow: lemon size 20\n");
    ASSERT_EQ(workshop.Build(), "");
    const auto picture = workshop.Read("package/served/fruit/yellow.png");
    ASSERT_TRUE(picture);

    // As after a build that was killed: half a result, and the lock of a process that is gone. Since the
    // machine was restarted, another may have its number.
    const fs::path kept = fs::directory_iterator(workshop.folder / "store")->path();
    for (const int holder : {2147483647, getpid()}) {
        fs::resize_file(kept, 20);
        std::ofstream(kept.string() + ".lock") << holder << " 1";
        fs::resize_file(workshop.folder / "package.cache/made", 20);
        ASSERT_EQ(workshop.Build(), "");
        EXPECT_EQ(workshop.Read("package/served/fruit/yellow.png"), picture);
    }
}

TEST(Art, AnInterruptedChangeCanBeTakenBack)
{
    const Workshop workshop;
    workshop.Write("Table.json", "1");
    ASSERT_EQ(workshop.Build(), "");
    workshop.Write("Table.json", "2");
    workshop.Write("Json/TiledWorldMap/Town.json", "{}");
    workshop.Write("../maps",
                   "#!/bin/sh\necho half >package/New.txt\nkill $PPID $(cut -d' ' -f4 /proc/$PPID/stat)\n");
    fs::permissions(workshop.folder / "maps", fs::perms::owner_all);
    ASSERT_NE(workshop.Build(), "");
    ASSERT_EQ(workshop.Read("package/Table.json"), "2");

    fs::remove(workshop.folder / "assets/Json/TiledWorldMap/Town.json");
    workshop.Write("Table.json", "1");
    ASSERT_EQ(workshop.Build(), "");
    EXPECT_EQ(workshop.Read("package/Table.json"), "1");
    EXPECT_FALSE(workshop.Read("package/New.txt"));
}

TEST(Art, WhatIsSavedDuringTheBuildIsMadeByTheNext)
{
    const Workshop workshop;
    workshop.Write("Ding.abc", "X: 1\nM: 4/4\nL: 1/4\nK: C\nCEGc\n");
    workshop.Write("../tools/oggenc",
                   "#!/bin/sh\necho CEGc >>assets/Ding.abc\nrm \"$0\"\nPATH=${PATH#*:} exec oggenc \"$@\"\n");
    fs::permissions(workshop.folder / "tools/oggenc", fs::perms::owner_all);
    ASSERT_EQ(workshop.Build(), "");
    const auto before = workshop.Read("package/Ding.ogg");
    ASSERT_EQ(workshop.Build(), "");
    EXPECT_NE(workshop.Read("package/Ding.ogg"), before);
}

// The build clears what it didn't make out of the package. Nobody may lose his own files by that.
TEST(Art, AFolderWithOtherThingsBecomesNoPackage)
{
    const Workshop workshop;
    workshop.Write("Table.json", "1");
    workshop.Write("../package/diary.txt", "Dear diary");
    EXPECT_NE(workshop.Build(), "");
    EXPECT_EQ(workshop.Read("package/diary.txt"), "Dear diary");
}

// Where memory is short, the system ends a program in the middle of its work.
TEST(Art, ATuneThatBreaksOffIsAFault)
{
    const Workshop workshop;
    workshop.Write("Ding.abc", "X: 1\nM: 4/4\nL: 1/4\nK: C\nCEGc\n");
    workshop.Write("../tools/oggenc", "#!/bin/sh\ncat >/dev/null\necho half\nkill -9 $$\n");
    fs::permissions(workshop.folder / "tools/oggenc", fs::perms::owner_all);
    EXPECT_NE(workshop.Build(), "");
}

// The words of the story stand in files of their own, but the mistake is where they are used.
TEST(Art, MistakesInAStoryAreToldWhereTheyWereMade)
{
    const std::pair<const char*, const char*> MISTAKES[] = {
        {"scene 'WAVE' {}\nscene 'WAVE' {}", "scenes.lua:2: WAVE is written twice"},
        {"scene 'WAVE' {\neverybody 'wave' }", "scenes.lua:2: there is no verb wave"},
        {"scene 'MEETING' {\nmeet 'NOWHERE' }", "scenes.lua:2: there is no place NOWHERE"},
        {"\nwhile true do end", "scenes.lua:2: the script takes too long"},
    };
    for (const auto& [text, told] : MISTAKES) {
        LuaState script;
        for (const char* file : {"runtime.lua", "verbs.lua", "places.lua"})
            script.Run(Disk::Read(std::string(SOURCE_FOLDER "/assets/story/") + file).value(), file);
        try {
            script.Run(text, "@scenes.lua");
            ADD_FAILURE() << text;
        } catch (const LuaError& error) {
            EXPECT_STREQ(error.what(), told);
        }
    }
}

// A sound that the table lacks would never be heard, and one that has no file would be silent.
TEST(Art, TheTableKnowsEverySound)
{
    const Json table = Json::Parse(*Package::Read("Sounds/SoundTable", ".json"));
    std::set<std::string> known;
    for (const auto& [group, sounds] : table["group_set"].Members())
        for (const auto& [name, options] : sounds["clip_set"].Members())
            known.insert(sounds["local_dir_path"].Text() + "/" + name);
    const auto files = Package::List("Sounds", ".ogg");
    EXPECT_EQ(known, std::set<std::string>(files.begin(), files.end()));
}

TEST(Art, EveryTemplateAndSceneCanBeRead)
{
    const HeardLog log;
    for (const std::string& path : Package::List("", ".xml"))
        EXPECT_TRUE(Template::Load(path)) << path;
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
    Template::UnloadAll();
}
