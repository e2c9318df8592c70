/*
 * Stores starting cells and the links from a cell to others, and converts both from and to Json.
 * Import uses the same Add methods as any other caller, so repeated entries are kept once.
 */
#include "puzzle/board/GravityEffectData.h"
#include "base/Fields.h"

namespace {
void AddOnce(std::vector<int>& outIndice, int inIndex)
{
    // Keeps the order of first arrival: 3, 5, 3 gives {3, 5}.
    if (std::ranges::find(outIndice, inIndex) == outIndice.end())
        outIndice.push_back(inIndex);
}
} // namespace

void GravityEffectData::AddStartingIndex(int inIndex)
{
    AddOnce(_startingIndice, inIndex);
}

void GravityEffectData::AddAtoBIndex(int inA, int inB)
{
    // The first link from a cell creates its list; later ones extend it.
    AddOnce(_aToBIndice[inA], inB);
}

void GravityEffectData::Import(const Json& inNode)
{
    for (const Json& index : inNode["starting_indice"].Items())
        AddStartingIndex(index.Int());
    for (const Json& link : inNode["a_to_b_indice"].Items())
        for (const Json& b : link["b"].Items())
            AddAtoBIndex(link["a"].Int(), b.Int());
}

Json GravityEffectData::Export() const
{
    Json node;
    node.Set("starting_indice", ToJson(_startingIndice));
    // Without links their key is left out, whereas the starting cells are written even when empty.
    if (_aToBIndice.empty())
        return node;
    Json& links = node.At("a_to_b_indice");
    for (const auto& [a, b] : _aToBIndice)
        links.Add(Json::Object().Set("a", a).Set("b", ToJson(b)));
    return node;
}
