#include "Trial.h"
#include "base/Json.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "engine/script/LuaState.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/StageFileImporter.h"
#include <cstdio>
#include <filesystem>
#include <span>
#include <unistd.h>

namespace {
bool Pack(const char* inFile)
{
    const auto level = StageFileImporter::Import(inFile);
    if (level)
        std::fputs(StageFileExporter::ToText(*level, true).c_str(), stdout);
    return level.has_value();
}

bool PackLesson(const char* inFile)
{
    const Json lesson = Json::Parse(Disk::Read(inFile).value_or(""), inFile);
    std::fputs(StageFileExporter::Pack(lesson).c_str(), stdout);
    return lesson.IsObject();
}

/// As the game does at its start, where one that fails would let nobody play.
bool RunScripts(std::span<char*> inFiles)
{
    LuaState script;
    try {
        for (const std::string file : inFiles)
            script.Run(Disk::Read(file).value_or(""), "@" + file);
        return true;
    } catch (const LuaError& error) {
        std::fputs(error.what(), stderr);
        return false;
    }
}

bool Play(std::span<char*> inWords)
{
    // What the game saves about these stages belongs to no player: it goes into a folder of its own, and away
    // at the end.
    const auto home = std::filesystem::temp_directory_path() / ("levels-" + std::to_string(getpid()));
    Disk::SetHome(home.string());
    int games = 100;
    bool isSound = true;
    for (const char* word : inWords) {
        if (const auto number = Text::ToInt(word)) {
            games = std::max(*number, 1);
            continue;
        }
        const auto level = StageFileImporter::Import(word);
        isSound &= level && RunTrial(*level, games);
    }
    Worker::Finish();
    std::filesystem::remove_all(home);
    return isSound;
}
} // namespace

int main(int inCount, char** inWords)
{
    const std::string_view command = inCount > 2 ? inWords[1] : "";
    if (command == "pack")
        return !Pack(inWords[2]);
    if (command == "lesson")
        return !PackLesson(inWords[2]);
    if (command == "scripts")
        return !RunScripts({inWords + 2, inWords + inCount});
    if (command == "play")
        return !Play({inWords + 2, inWords + inCount});
    std::fputs("levels pack FILE               writes the level in the compressed form\n"
               "levels lesson FILE             the same for a lesson\n"
               "levels scripts FILE ...        runs the story's scripts, and tells what is wrong\n"
               "levels play [GAMES] FILE ...   plays each level 100 times, and tells how it went\n",
               stderr);
    return 1;
}
