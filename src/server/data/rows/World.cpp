/*
 * Counts a character's scripts and picks among them at random, from comma-separated names.
 */
#include "server/data/rows/World.h"
#include "base/Random.h"

using ServerStatics::Character;

namespace {
std::string AnyOf(std::string_view inNames)
{
    const auto names = Text::Split(inNames, ',');
    // Needs at least one piece from `Split`, even for an empty text.
    return names[size_t(Random::Int(0, int(names.size())))];
}
} // namespace

int Character::IdleScriptCount() const
{
    // "null" counts as one name here; `IsIdleScriptNull` tells it apart.
    return idle_script_names.empty() ? 0 : int(Text::Split(idle_script_names, ',').size());
}

std::string Character::RandomIdleScriptName() const
{
    return AnyOf(idle_script_names);
}

std::string Character::RandomClickScriptName() const
{
    return AnyOf(click_script_names);
}
