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
    /// All that is told about one kind of creature.
    struct Kind {
        std::vector<HiddenObjInfo> PredefinedObjects;
        std::vector<int> IndiceNotToPut;
        std::vector<Size> AutoObjectSize;
        int Count = 0;
    };
    OrderedMap<int, Kind> Kinds;
    bool HasHiddenObject() const { return !Kinds.empty(); }
    bool HasAutoData() const;

    void Import(const Json& inNode);
    Json Export() const;
};
