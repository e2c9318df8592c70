#pragma once
#include "base/Fields.h"
#include "base/Maybe.h"

/// Where bunnies hide in the bushes: on fixed cells, or so many of them anywhere.
class BushBunnyData {
public:
    bool IsRandomSetting = false;
    int BunnyCount = 0;
    std::vector<int> BunnyIndice;

    bool HasBunnyAt(int inIndex) const;
    /// Those on fixed cells.
    int GetTotalBunnyCount() const { return int(BunnyIndice.size()); }
    void Clear() { BunnyIndice.clear(); }
    void SetExistenceAt(int inIndex, bool inExistence);
    /// So many bunnies at random; 0 goes back to fixed cells.
    void SetRandomSettingValue(int inValue);

    void Import(const Json& inNode);
    Json Export() const;
};

struct PopcornMachineData {
    int Index = 0;
    int PopcornCount = 0;

    void Fields(FieldList& f) { f("index", Index)("popcorn_count", PopcornCount); }
};

/// The goal objects that live on the board.
class MissionObjectData {
public:
    Maybe<::BushBunnyData> BushBunnyData;
    Maybe<std::vector<PopcornMachineData>> PopcornMachineDatas;

    bool HasBunnyAt(int inIndex) const { return BushBunnyData->HasBunnyAt(inIndex); }

    void Import(const Json& inNode);
    Json Export() const;
};
