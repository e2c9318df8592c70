/*
 * Works out which cells a hidden creature covers, and converts the settings of each kind from and
 * to Json. Import fills Kinds entry by entry, and Export writes one entry per kind with only the
 * parts that hold something.
 */
#include "puzzle/board/HiddenObjData.h"
#include "puzzle/board/BoardSize.h"

std::vector<int> HiddenObjInfo::GetOccupiedIndice() const
{
    std::vector<int> indice;
    // From Index 10, a 2 by 2 rectangle gives 10, 10 + COL_COUNT, 11, 11 + COL_COUNT. No edge is
    // checked, so the rectangle has to fit on the board.
    for (int column = 0; column < Width; ++column)
        for (int row = 0; row < Height; ++row)
            indice.push_back(Index + column + row * BoardSize::COL_COUNT);
    return indice;
}

bool HiddenObjData::HasAutoData() const
{
    // Kinds that only have objects placed by hand have Count 0 and don't matter here.
    return std::ranges::any_of(Kinds, [](const auto& kind) { return kind.second.Count > 0; });
}

void HiddenObjData::Import(const Json& inNode)
{
    for (const Json& entry : inNode.Items()) {
        // The lookup creates the kind if needed, so an entry with nothing but a type still makes
        // HasHiddenObject true.
        Kind& kind = Kinds[entry["type"].Int()];
        FromJson(entry["predefineData"], kind.PredefinedObjects);
        FromJson(entry["auto_setting_unable_to_put"], kind.IndiceNotToPut);
        FromJson(entry["auto_setting_size_data"], kind.AutoObjectSize);
        kind.Count = entry["auto_setting_count"].Int();
    }
}

Json HiddenObjData::Export() const
{
    Json node = Json::Array();
    for (const auto& [type, kind] : Kinds) {
        Json entry = Json::Object().Set("type", type);
        // Empty lists and a zero count are left out, but the type is kept, so the kind itself
        // survives a round trip.
        if (!kind.PredefinedObjects.empty())
            entry.Set("predefineData", ToJson(kind.PredefinedObjects));
        if (!kind.IndiceNotToPut.empty())
            entry.Set("auto_setting_unable_to_put", ToJson(kind.IndiceNotToPut));
        if (!kind.AutoObjectSize.empty())
            entry.Set("auto_setting_size_data", ToJson(kind.AutoObjectSize));
        if (kind.Count > 0)
            entry.Set("auto_setting_count", kind.Count);
        node.Add(entry);
    }
    return node;
}
