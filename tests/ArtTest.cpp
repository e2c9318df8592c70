#include "base/Json.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/files/Package.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <unistd.h>

namespace fs = std::filesystem;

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
        {"Strange.txt", "?", " no step"},
        {"Good.art", "yellow: lemon size 20\n", ""},
    };
    const fs::path folder = fs::temp_directory_path() / ("art-" + std::to_string(getpid()));
    fs::create_directories(folder / "assets/drawings");
    for (const auto& file : FILES)
        std::ofstream(folder / "assets" / file.file) << file.text;

    const std::string command = "node " SOURCE_FOLDER "/scripts/art/build.js " +
                                (folder / "assets").string() + " " + (folder / "package").string() + " 2>&1";
    FILE* build = popen(command.c_str(), "r");
    std::string told;
    for (char line[500]; fgets(line, sizeof line, build);)
        told += line;
    EXPECT_NE(pclose(build), 0);

    for (const auto& file : FILES) {
        if (file.told.empty())
            continue;
        EXPECT_NE(told.find(file.file + ":" + file.told), std::string::npos) << file.file << "\n" << told;
    }
    EXPECT_TRUE(fs::exists(folder / "package/Good.png"));
    fs::remove_all(folder);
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
    EXPECT_EQ(log.lines, std::vector<std::string>());
    Template::UnloadAll();
}
