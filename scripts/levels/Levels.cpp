#include "puzzle/board/StageData.h"
#include "puzzle/board/StageFileHandler.h"
#include <cstdio>

/// What levels need outside the game:
///   levels pack FILE      writes the level in the compressed form
int main(int inCount, char** inWords)
{
    if (inCount != 3 || std::string_view(inWords[1]) != "pack") {
        std::fputs("levels pack FILE\n", stderr);
        return 1;
    }
    const auto stage = StageFileHandler::ReadFileByFullPath(inWords[2]);
    if (!stage)
        return 1;
    std::fputs(StageFileHandler::ToText(*stage, true).c_str(), stdout);
    return 0;
}
