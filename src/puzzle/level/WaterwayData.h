#pragma once
#include "base/Fields.h"

/// A dry channel that rain fills.
class GullyData {
public:
    int Id = 0;
    std::vector<int> Indice;
    bool StartWithWater = false;

    void SetIndice(std::vector<int> inIndice) { Indice = std::move(inIndice); }
    void Clear() { Indice.clear(); }
    /// The same cells, in whatever order.
    bool IsSameIndice(const std::vector<int>& inIndice) const;
    bool HasDuplicateItem(const std::vector<int>& inIndice) const;

    void Fields(FieldList& f) { f("indice", Indice)("id", Id)("start_with_water", StartWithWater); }
};

/// A channel that carries pads, and the blocks on them, one cell on after each move.
class WaterwayData {
public:
    /// With the next number of the current level.
    WaterwayData();
    explicit WaterwayData(int inId) : Id(inId) {}

    int Id;
    /// The cells in the direction of the flow, and what swims on each of them.
    std::vector<int> Way;
    std::vector<int> FloatingWay;
    /// The last cell flows into the first.
    bool IsCircularWay = false;
    bool IsDependentOnRain = false;

    /// Takes another way, with a leaf on each cell, in the current level as well.
    void SetWay(std::vector<int> inWay);
    void AddData(std::vector<int> inWay, bool isCircular);
    void SetDefaultFloatingObjects();
    void SetFloatingTurn(bool isDependent) { IsDependentOnRain = isDependent; }
    /// The level editor's waterways keep their cells.
    void Clear();
    void SetFloatingObjectTypeAt(int inIndex, int inType);
    /// Turns the way round; what swims on it keeps its order.
    const std::vector<int>& Reverse();
    bool IsWaterwayIndex(int inIndex) const;
    /// For the editor's fields: "12,13,24", and "1" or "0".
    std::string ToStringWay() const;
    std::string ToStringIsDependentRain() const { return IsDependentOnRain ? "1" : "0"; }

    /// The directions in which the water comes to a cell and leaves it; NONE where the way begins or ends.
    struct Directions {
        int in, out;
    };
    Directions GetCenterDirectionAt(int inIndex) const;

    void Fields(FieldList& f)
    {
        f("way", Way)("floating_types", FloatingWay)("id", Id)("is_dependent_rain", IsDependentOnRain)(
            "isCircular", IsCircularWay);
    }
};
