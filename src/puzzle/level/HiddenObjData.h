#pragma once
#include "base/Fields.h"

/// Where a creature hides: a rectangle of cells below and to the right of its first one.
struct HiddenObjInfo {
    int Index = 0;
    int Type = 0;
    int Width = 0;
    int Height = 0;

    /// Column by column.
    std::vector<int> GetOccupiedIndice() const;
    bool operator==(const HiddenObjInfo&) const = default;
    void Fields(FieldList& f) { f("index", Index)("type", Type)("width", Width)("height", Height); }
};

/// What hides under the ice: placed by hand, or by the game within the given sizes and outside the given
/// cells.
class HiddenObjData {
public:
    /// The size of a creature that has none of its own.
    static constexpr int DEFAULT_ROW_SIZE = 2;
    static constexpr int DEFAULT_COL_SIZE = 1;

    struct Size {
        int x = 0, y = 0;
        void Fields(FieldList& f) { f("x", x)("y", y); }
    };
    /// The kinds of the level, each once. What is told below about other kinds isn't written.
    const std::vector<int>& GetHiddenObjectType() const { return _hiddenObjects; }
    void AddHiddenObject(int inType);
    bool HasHiddenObject() const { return !_hiddenObjects.empty(); }
    void Clear() { *this = {}; }

    // ---- Placed by hand. A kind without an entry has an empty list, here and below

    void AddPredefinedObj(const HiddenObjInfo& inData) { _predefinedObjects[inData.Type].push_back(inData); }
    void RemovePredefinedObj(const HiddenObjInfo& inData);
    const std::vector<HiddenObjInfo>& GetPredefinedObjects(int inType) const;
    const OrderedMap<int, std::vector<HiddenObjInfo>>& GetPredefinedObjects() const
    {
        return _predefinedObjects;
    }

    // ---- Placed by the game

    void AddIndexUnableToPut(int inType, int inIndex);
    /// "5,6,7" in place of those before; "" changes nothing.
    void AddIndiceUnableToPut(int inType, std::string_view inIndice);
    const std::vector<int>& GetIndiceNotToPut(int inType) const;
    const OrderedMap<int, std::vector<int>>& UndableToPutData() const { return _unableToPut; }

    /// So many more creatures have that size.
    void AddAutoObjectSize(int inType, Size inSize, int inCount);
    const std::vector<Size>& GetAutoObjectSize(int inType) const;

    void SetCount(int inType, int inCount) { _count[inType] = inCount; }
    int GetCount(int inType) const;
    const OrderedMap<int, int>& CountData() const { return _count; }
    /// Some kind has a count, be it 0.
    bool HasAutoData() const { return !_count.empty(); }
    /// Forgets all of this for a kind.
    void ClearType(int inType);

    /// Adds to what is there.
    void Import(const Json& inNode);
    Json Export() const;

private:
    std::vector<int> _hiddenObjects;
    // By the kind.
    OrderedMap<int, std::vector<HiddenObjInfo>> _predefinedObjects;
    OrderedMap<int, std::vector<int>> _unableToPut;
    OrderedMap<int, std::vector<Size>> _sizeData;
    OrderedMap<int, int> _count;
};
