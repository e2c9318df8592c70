/*
 * Hands out and ends the lives by which a Ref knows whether its object still exists. Ending one
 * raises the number at its place, so older ids no longer match when the place is used again.
 */
#include "base/Ref.h"
#include "base/Text.h"
#include "base/TypeName.h"
#include <cxxabi.h>

std::string ReadableTypeName(const char* inMangled)
{
    // The demangled name comes from malloc, hence std::free; it is null when the input can't be
    // demangled.
    std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(inMangled, nullptr, nullptr, nullptr), &std::free);
    return Text::Replace(name ? name.get() : inMangled, "(anonymous namespace)::", "");
}

NoneError::NoneError(const char* inType)
    : std::logic_error("something was asked of an empty " + ReadableTypeName(inType))
{
}

// Places of ended lives, used again. Leaked on purpose: objects may outlive every static.
static std::vector<uint32_t>& FreePlaces()
{
    static auto* places = new std::vector<uint32_t>;
    return *places;
}

LifeId Tracked::Begin()
{
    static uint32_t firstUnused = 1;
    auto& freePlaces = FreePlaces();
    uint32_t place;
    if (freePlaces.empty()) {
        if (firstUnused == MOST_ALIVE)
            throw std::length_error("too many objects are alive at once");
        place = firstUnused++;
        LIVES[place] = 1;
    } else {
        place = freePlaces.back();
        freePlaces.pop_back();
    }
    return {place, LIVES[place]};
}

void Tracked::EndLife()
{
    // A second call must not free the place twice, or two objects would share it.
    if (!IsAlive(_life))
        return;
    ++LIVES[_life.place];
    FreePlaces().push_back(_life.place);
}
