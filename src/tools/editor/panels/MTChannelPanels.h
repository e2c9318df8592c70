#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class InputField;
class Label;
class WaterwayData;

/// Makes a waterway of the tiles that were painted, or of a path that is typed.
class MTWaterwaySettingLayer : public MRVBehaviour {
public:
    using Path = std::vector<int>;

    /// Holds the waterway through the cell; when there is none, one is looked for.
    void Activate(int inIndex);
    void ModifyDetailInfo(int inIndex);
    void ClearData();

    void CreateNewWaterWay(int inIndex);
    /// From the side of the smaller neighbour; empty where the tiles give no clear way.
    static Path DetectWaterway(int inIndex);
    /// The neighbours that are painted as a waterway and belong to none yet.
    static Path GetAroundIndice(int inIndex, const Path& inExclude);
    /// Goes on for as long as there is exactly one such neighbour.
    static void AddWaterwayIndex(int inIndex, Path& ioPath, bool isAtFront);
    void AddWaterway(int inIndex, const Path& inPath, bool isCircular);
    void ChangeWaterwayData(const Path& inPath, bool isCircular);
    static void ModifyBoardCellShape(const Path& inPath, bool isCircular);

    void OnWayValueChanged();
    /// A path that is wrong now takes its waterway away.
    void OnWayValueEnd();
    void OnIsDependentOnRainValueChanged();
    /// Reverses the way, and the next time removes it.
    void OnSetButtonClicked();
    static bool CheckWayValueValid(std::string_view inText, bool checksAdjacency);
    static bool CheckIsDependentRainValueValid(std::string_view inText);

    /// The one that is held, or else the one through the cell; -1 stands for the first cell of the field.
    WaterwayData* GetCurrentModifyingData(int inIndex);
    /// Of the field's path; -1 when it has none there.
    int GetWaterwayIndexAt(int inPosition) const;
    static bool IsWaterWayIndex(int inIndex);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    WaterwayData* Held() const;
    void Hold(const WaterwayData* inWay);
    void ShowHeld();
    void RemoveHeld();

    Ref<InputField> _inputFieldWay, _inputFieldIsDependentOnRain;
    Ref<Label> _buttonSet;
    /// Its place among the level's waterways: its cells change with every key.
    std::optional<size_t> _held;
};

/// Makes a gully of the tiles that hang together.
class MTGullySettingLayer : public MRVBehaviour {
public:
    void Activate(int inIndex);
    void ModifyDetailInfo(int /*inIndex*/) {}
    void ClearData();

    void OnStartWithWaterValueChanged();
    static bool CheckStartWithWaterValueValid(std::string_view inText);
    static void ModifyBoardCellShape(const std::vector<int>& inIndice);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<InputField> _inputFieldStartWithWater;
    std::vector<int> _indice;
};

/// The pads, beside both.
class MTFloatingObjectLayer : public MRVBehaviour {
public:
    void Activate(int /*inIndex*/) { sceneObject().SetActive(true); }
    void ClearData() {}
};
