#include "engine/draw/DrawingOrder.h"
#include "engine/SceneObject.h"
#include "engine/draw/Camera.h"
#include <bit>

namespace {
constexpr int MOST_LAYERS = 256;
constexpr std::string_view ON_SCREEN[] = {"Default", "UI",         "Effect",      "System",
                                          "Popup",   "UpperPopup", "LoadingLayer"};

auto& LayerNames()
{
    static auto& names = *new std::vector<std::string>(std::begin(ON_SCREEN), std::end(ON_SCREEN));
    return names;
}

// In the order of their creation, with gaps where some have gone.
auto& All()
{
    static auto& renderers = *new std::vector<Renderer*>;
    return renderers;
}

struct Entry {
    uint64_t key;
    Renderer* renderer;
};

// Sorts by one byte of the key after the other, from the lowest up, so that equal ones stay as they stand.
void Sort(std::vector<Entry>& ioEntries)
{
    static auto& other = *new std::vector<Entry>;
    other.resize(ioEntries.size());
    constexpr size_t BYTES = sizeof(uint64_t);
    std::array<std::array<uint32_t, 256>, BYTES> counts{};
    for (const Entry& entry : ioEntries)
        for (size_t byte = 0; byte < BYTES; ++byte)
            ++counts[byte][entry.key >> byte * 8 & 0xff];
    for (size_t byte = 0; byte < BYTES; ++byte) {
        auto& places = counts[byte];
        if (places[ioEntries[0].key >> byte * 8 & 0xff] == ioEntries.size())
            continue;
        uint32_t next = 0;
        for (uint32_t& place : places)
            next += std::exchange(place, next);
        for (const Entry& entry : ioEntries)
            other[places[entry.key >> byte * 8 & 0xff]++] = entry;
        ioEntries.swap(other);
    }
}
} // namespace

SortingLayer::SortingLayer(std::string_view inName)
{
    auto& names = LayerNames();
    const auto found = std::find(names.begin(), names.end(), inName);
    _place = uint8_t(found - names.begin());
    if (found != names.end())
        return;
    if (names.size() == MOST_LAYERS)
        throw std::length_error("there are too many sorting layers");
    names.emplace_back(inName);
}

const std::string& SortingLayer::Name() const
{
    return LayerNames()[_place];
}

bool SortingLayer::IsOnScreen() const
{
    return _place < std::size(ON_SCREEN);
}

void DrawingOrder::Add(Renderer& inRenderer)
{
    inRenderer._place = All().size();
    All().push_back(&inRenderer);
}

void DrawingOrder::Remove(const Renderer& inRenderer)
{
    All()[inRenderer._place] = nullptr;
}

uint64_t DrawingOrder::KeyOf(const Renderer& inRenderer)
{
    constexpr uint32_t SIGN = 1u << 31;
    constexpr int HALF_ORDERS = 1 << 23;
    // Greater depths come first: the bits of a float, turned so that they sort like its negative.
    const uint32_t bits = std::bit_cast<uint32_t>(inRenderer.transform().World().at.z + 0.0f);
    const uint32_t nearness = bits & SIGN ? bits : ~bits & ~SIGN;
    const int order = std::clamp(inRenderer._sortingOrder, -HALF_ORDERS, HALF_ORDERS - 1) + HALF_ORDERS;
    return uint64_t(inRenderer._sortingLayer.Place()) << 56 | uint64_t(order) << 32 | nearness;
}

bool Renderer::Covers(const Renderer& inOther) const
{
    return std::pair(DrawingOrder::KeyOf(*this), _place) >
           std::pair(DrawingOrder::KeyOf(inOther), inOther._place);
}

std::span<Renderer* const> DrawingOrder::Of(const Camera& inCamera)
{
    static auto& entries = *new std::vector<Entry>;
    static auto& sorted = *new std::vector<Renderer*>;
    entries.clear();
    auto& all = All();
    size_t count = 0;
    for (size_t i = 0; i < all.size(); ++i) {
        Renderer* renderer = all[i];
        if (!renderer)
            continue;
        if (count < i) {
            renderer->_place = count;
            all[count] = renderer;
        }
        ++count;
        if (renderer->IsActiveAndEnabled() && inCamera.Shows(renderer->_sortingLayer) &&
            renderer->IsSeenBy(inCamera))
            entries.push_back({KeyOf(*renderer), renderer});
    }
    all.resize(count);
    if (!std::is_sorted(entries.begin(), entries.end(),
                        [](auto& inA, auto& inB) { return inA.key < inB.key; }))
        Sort(entries);
    sorted.clear();
    for (const Entry& entry : entries)
        sorted.push_back(entry.renderer);
    return sorted;
}
