#include "TrialGame.h"
#include "base/Json.h"
#include "base/Random.h"
#include "engine/files/Disk.h"
#include "puzzle/board/StageFileExporter.h"
#include "puzzle/board/StageFileImporter.h"
#include <cstdio>

namespace {
void Pack(const StageData& inStage)
{
    std::fputs(StageFileExporter::ToText(inStage, true).c_str(), stdout);
}

bool PackLesson(const char* inFile)
{
    const Json lesson = Json::Parse(Disk::Read(inFile).value_or(""), inFile);
    std::fputs(StageFileExporter::Pack(lesson).c_str(), stdout);
    return lesson.IsObject();
}

void Play(const char* inFile, const StageData& inStage)
{
    constexpr int GAMES = 300;
    StageDataManager::It().StageData = inStage;
    TrialGame::Result sum;
    int cleared = 0;
    for (int game = 0; game < GAMES; ++game) {
        Random::Seed(game);
        const TrialGame::Result result = TrialGame().Play();
        cleared += result.isCleared;
        sum.spare += result.spare;
        sum.missing += result.missing;
        sum.shuffles += result.shuffles;
        sum.empty = std::max(sum.empty, result.empty);
    }
    std::printf("%-22s %3d%% cleared with %2.0f%% to spare, else %2.0f%% missing; shuffled %.1f times; %d "
                "cells empty\n",
                inFile, cleared * 100 / GAMES, 100 * sum.spare / float(std::max(cleared, 1)),
                100 * sum.missing / float(std::max(GAMES - cleared, 1)), float(sum.shuffles) / GAMES,
                sum.empty);
}
} // namespace

/// What levels need outside the game:
///   levels pack FILE      writes the level in the compressed form
///   levels lesson FILE    the same for a lesson
///   levels play FILE...   plays each level 300 times and tells how it went
int main(int inCount, char** inWords)
{
    const std::string_view command = inCount > 2 ? inWords[1] : "";
    if (command == "lesson")
        return PackLesson(inWords[2]) ? 0 : 1;
    if (command != "pack" && command != "play") {
        std::fputs("levels pack FILE\nlevels lesson FILE\nlevels play FILE ...\n", stderr);
        return 1;
    }
    for (int i = 2; i < inCount; ++i) {
        const auto stage = StageFileImporter::Import(inWords[i]);
        if (!stage)
            return 1;
        command == "pack" ? Pack(*stage) : Play(inWords[i], *stage);
    }
    return 0;
}
