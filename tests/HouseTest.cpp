#include "base/Text.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>

namespace fs = std::filesystem;

static std::string Read(const fs::path& inFile)
{
    std::ifstream file(inFile);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// src/README.md says on which level each library stands; nobody includes a library of a higher level. The
// stand-ins for the world outside know nothing of the game but what it says to its server.
TEST(House, LibrariesIncludeOnlyWhatStandsBelow)
{
    std::map<std::string, int> levels;
    std::ifstream map(SOURCE_FOLDER "/src/README.md");
    for (std::string line; std::getline(map, line);)
        if (const auto cells = Text::Split(line, '|'); cells.size() > 3 && Text::ToInt(cells[1]))
            levels[Text::Replace(Text::Trim(cells[2]), "`", "")] = *Text::ToInt(cells[1]);
    ASSERT_FALSE(levels.empty());

    for (const auto& file : fs::recursive_directory_iterator(SOURCE_FOLDER "/src")) {
        const std::string path = fs::relative(file.path(), SOURCE_FOLDER "/src").generic_string();
        const std::string library = fs::path(path).parent_path().generic_string();
        if (!file.is_regular_file() || library.empty() || path.ends_with(".md"))
            continue;
        ASSERT_TRUE(levels.contains(library)) << "src/README.md does not name " << library;
        std::ifstream source(file.path());
        int number = 0;
        for (std::string line; std::getline(source, line);) {
            ++number;
            if (!line.starts_with("#include \""))
                continue;
            const std::string other = fs::path(line.substr(10)).parent_path().generic_string();
            const bool leavesStandin = library.starts_with("standin") && !other.starts_with("standin");
            const int highest = levels[leavesStandin ? "server/client/api" : library];
            const bool isOfTheBoard = leavesStandin && other.starts_with("puzzle");
            EXPECT_TRUE(levels.contains(other) && levels[other] <= highest && !isOfTheBoard)
                << path << ":" << number << ": " << library << " may not include " << other;
        }
    }
}

// Keys that are put together, such as those of goals, are up to other tests.
TEST(House, WhatTheGameSaysIsWritten)
{
    const std::string texts = Read(SOURCE_FOLDER "/assets/texts.json");
    const std::regex key("Locale\\((\"\\w+\")[,)]");
    for (const auto& file : fs::recursive_directory_iterator(SOURCE_FOLDER "/src")) {
        const std::string source = file.path().extension() == ".cpp" ? Read(file.path()) : "";
        for (std::sregex_iterator found(source.begin(), source.end(), key), end; found != end; ++found)
            EXPECT_NE(texts.find((*found)[1].str() + ":"), std::string::npos)
                << file.path().filename() << " says " << (*found)[1] << ", which assets/texts.json lacks";
    }
}

// A clip that isn't in the table is played as silence, and no other test would hear that.
TEST(House, WhatTheGamePlaysIsInTheSoundTable)
{
    const std::string table = Read(SOURCE_FOLDER "/assets/Sounds/SoundTable.json");
    const std::regex named(R"re((?:StageSound::Play\(|"sound_id": |sound=|sound |music )"(\w+)")re"
                           R"re(|"(\w+)(?:@|", ")(?:sfx_\w+|bgm)")re");
    int count = 0;
    for (const char* folder : {"/src", "/assets"})
        for (const auto& file : fs::recursive_directory_iterator(SOURCE_FOLDER + std::string(folder))) {
            std::ifstream source(file.is_regular_file() ? file.path() : "");
            for (std::string line; std::getline(source, line);) {
                std::smatch found;
                const auto has = [&](const char* inWord) { return line.find(inWord) != line.npos; };
                if (!(has("ound") || has("sfx_") || has("bgm") || has("music")) ||
                    !std::regex_search(line, found, named))
                    continue;
                ++count;
                const std::string clip = found[1].str() + found[2].str();
                // A list of groups looks the same as a clip with its group.
                EXPECT_TRUE(clip.starts_with("sfx_") || table.find('"' + clip + "\":") != table.npos)
                    << file.path().filename() << " plays " << clip;
            }
        }
    EXPECT_GT(count, 100);
}
