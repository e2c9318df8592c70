/*
 * Gathers the arrows in two containers and turns them into JSON and back; reading goes through the
 * Add methods, so repeats in a level's file collapse and arrows held before stay.
 */
#include "puzzle/level/GravityEffectData.h"
#include "base/Fields.h"
#include "base/Lists.h"

void GravityEffectData::AddStartingIndex(int inIndex)
{
    Lists::AddOnce(_startingIndice, inIndex);
}

void GravityEffectData::AddAtoBIndex(int inA, int inB)
{
    Lists::AddOnce(_aToBIndice[inA], inB);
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
    // Without links their key is left out, while the starting cells are written even when empty.
    if (_aToBIndice.empty())
        return node;
    Json& links = node.At("a_to_b_indice");
    for (const auto& [a, b] : _aToBIndice)
        links.Add(Json::Object().Set("a", a).Set("b", ToJson(b)));
    return node;
}
