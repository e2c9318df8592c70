#pragma once
#include "base/Common.h"

/// A make-believe friend. Everybody who has an account has all of them.
struct Bot {
    const char* platformId;
    const char* name;
    /// In "Sprites/Portraits".
    const char* portrait;
    /// 0 for who doesn't play, and can be invited.
    int stage = 0;
    bool allowsMessages = true;
};

inline constexpr Bot BOTS[] = {
    {"101", "Bot Pip", "chick", 4},   {"102", "Bot Mo", "cow", 19},
    {"103", "Bot Ivy", "frog", 11},   {"104", "Bot Rex", "lion", 27},
    {"105", "Bot Lu", "cat", 2},      {"106", "Bot Taz", "tiger", 15},
    {"107", "Bot Bea", "hamster", 8}, {"108", "Bot Hoo", "owl", 22, false},
    {"111", "Bot Ace", "dog"},        {"112", "Bot Bo", "pig"},
    {"113", "Bot Cy", "wolf"},        {"114", "Bot Dot", "mouse"},
    {"115", "Bot Eli", "monkey"},     {"116", "Bot Fay", "unicorn"},
    {"117", "Bot Gus", "boar"},       {"118", "Bot Ida", "giraffe"},
    {"119", "Bot Jo", "zebra"},       {"120", "Bot Kit", "raccoon"},
    {"121", "Bot Ned", "horse"},      {"122", "Bot Oz", "dragon"},
};

/// nullptr for a real person.
inline const Bot* FindBot(std::string_view inPlatformId)
{
    const auto found = std::ranges::find(BOTS, inPlatformId, &Bot::platformId);
    return found == std::end(BOTS) ? nullptr : found;
}
