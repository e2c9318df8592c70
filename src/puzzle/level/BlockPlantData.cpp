/*
 * Edits a spawner's list by position, ignoring positions past its end, and reads and writes the
 * spawner as JSON.
 */
#include "puzzle/level/BlockPlantData.h"
#include "base/Fields.h"

void BlockPlantData::RemoveBlockTypeAt(size_t inPosition)
{
    if (inPosition < List.size())
        List.erase(List.begin() + inPosition);
}

void BlockPlantData::ModifyBlockTypeAt(size_t inPosition, int inType)
{
    if (inPosition < List.size())
        List[inPosition] = inType;
}

void BlockPlantData::Import(const Json& inNode)
{
    Index = inNode["index"].Int();
    Gravity = inNode["gravity"].Int();
    FromJson(inNode["list"], List);
}

Json BlockPlantData::Export() const
{
    Json node;
    node.Set("index", Index).Set("gravity", Gravity);
    // A spawner of random colours is written without the key "list", not with an empty one.
    if (!List.empty())
        node.Set("list", ToJson(List));
    return node;
}
