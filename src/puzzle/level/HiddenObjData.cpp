/*
 * Keeps what is known about each kind of creature in separate maps that share the kind as key, and
 * reads and writes them as a JSON array with one entry for each kind. Import fills the maps
 * through the same methods that other callers use. Export walks the list of kinds, not the maps,
 * so a kind must be added with AddHiddenObject to be written. Lookups of a kind go through one
 * helper that stands in a default for a missing entry and leaves the map unchanged.
 */
#include "puzzle/level/HiddenObjData.h"
#include "base/Lists.h"
#include "foundation/helpers/StringHelper.h"
#include "puzzle/cells/BoardSize.h"

std::vector<int> HiddenObjInfo::GetOccupiedIndice() const
{
    std::vector<int> indice;
    // On a board 9 columns wide, Index 10 with Width 2 and Height 2 gives 10, 19, 11, 20. A Width
    // or Height of 0 gives an empty list.
    for (int column = 0; column < Width; ++column)
        for (int row = 0; row < Height; ++row)
            indice.push_back(Index + column + row * BoardSize::COL_COUNT);
    return indice;
}

template <class T> static const T& Of(const OrderedMap<int, T>& inByKind, int inType)
{
    // Static, because callers get a reference that must outlive the call. There is one for each T:
    // an empty list, or 0 for the counts.
    static const T NONE{};
    const T* found = inByKind.Find(inType);
    return found ? *found : NONE;
}

void HiddenObjData::AddHiddenObject(int inType)
{
    Lists::AddOnce(_hiddenObjects, inType);
}

void HiddenObjData::RemovePredefinedObj(const HiddenObjInfo& inData)
{
    // The check comes first because erasing at end() is undefined. Of several equal objects only
    // the first goes.
    if (auto* objects = _predefinedObjects.Find(inData.Type); objects && Lists::Has(*objects, inData))
        objects->erase(std::ranges::find(*objects, inData));
}

const std::vector<HiddenObjInfo>& HiddenObjData::GetPredefinedObjects(int inType) const
{
    return Of(_predefinedObjects, inType);
}

// ---- Placed by the game

void HiddenObjData::AddIndexUnableToPut(int inType, int inIndex)
{
    Lists::AddOnce(_unableToPut[inType], inIndex);
}

void HiddenObjData::AddIndiceUnableToPut(int inType, std::string_view inIndice)
{
    // When the text gives no list, the cells already there stay too. The new list is taken as it
    // is, without the check for repeats that AddIndexUnableToPut makes.
    if (const auto indice = StringHelper::StringToList(inIndice, ','); indice && !inIndice.empty())
        _unableToPut[inType] = *indice;
}

const std::vector<int>& HiddenObjData::GetIndiceNotToPut(int inType) const
{
    return Of(_unableToPut, inType);
}

void HiddenObjData::AddAutoObjectSize(int inType, Size inSize, int inCount)
{
    auto& sizes = _sizeData[inType];
    // A count of 3 appends three copies. The clamp matters because insert takes an unsigned count,
    // and -1 would turn into a huge one.
    sizes.insert(sizes.end(), std::max(inCount, 0), inSize);
}

const std::vector<HiddenObjData::Size>& HiddenObjData::GetAutoObjectSize(int inType) const
{
    return Of(_sizeData, inType);
}

int HiddenObjData::GetCount(int inType) const
{
    return Of(_count, inType);
}

void HiddenObjData::ClearType(int inType)
{
    // The objects placed by hand and the kind's place in _hiddenObjects stay, so Export still
    // writes an entry for it.
    _unableToPut.Remove(inType);
    _sizeData.Remove(inType);
    _count.Remove(inType);
}

// ---- In a level's file

void HiddenObjData::Import(const Json& inNode)
{
    for (const Json& entry : inNode.Items()) {
        const int type = entry["type"].Int();
        // An object is filed under the type it carries itself, not under that of the entry around
        // it.
        for (const Json& object : entry["predefineData"].Items())
            AddPredefinedObj(FromJson<HiddenObjInfo>(object));
        for (const Json& index : entry["auto_setting_unable_to_put"].Items())
            AddIndexUnableToPut(type, index.Int());
        for (const Json& size : entry["auto_setting_size_data"].Items())
            AddAutoObjectSize(type, FromJson<Size>(size), 1);
        // A 0 in the file still makes an entry, which HasAutoData sees, though Export writes only
        // counts above 0.
        if (entry.Has("auto_setting_count"))
            SetCount(type, entry["auto_setting_count"].Int());
        AddHiddenObject(type);
    }
}

Json HiddenObjData::Export() const
{
    Json node = Json::Array();
    for (const int type : _hiddenObjects) {
        Json entry = Json::Object().Set("type", type);
        // Empty lists leave no key behind; a kind with no data at all is written as its type
        // alone.
        const auto write = [&](const char* inKey, const auto& inList) {
            if (!inList.empty())
                entry.Set(inKey, ToJson(inList));
        };
        write("predefineData", GetPredefinedObjects(type));
        write("auto_setting_unable_to_put", GetIndiceNotToPut(type));
        write("auto_setting_size_data", GetAutoObjectSize(type));
        if (GetCount(type) > 0)
            entry.Set("auto_setting_count", GetCount(type));
        node.Add(entry);
    }
    return node;
}
