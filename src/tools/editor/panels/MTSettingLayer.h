#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class InputField;
class MTWeatherLayer;
class StageData;

/// The general settings of a level, as texts. Most reach the level record only when it is saved or played.
class MTSettingLayer : public MRVBehaviour {
public:
    /// Checks and writes one field after the other. The first that is wrong gives a red line and false; those
    /// before it stay written.
    bool SaveSetting();
    bool SetMode();
    bool SetTutorialId();
    bool SetStageNo();
    bool SetTurnCount();
    bool SetTime();
    /// The rules play only one size: it must be the level's own.
    bool SetBoardSize();
    static void AddBlockType(std::string_view inText);
    /// Whether the level has a goal.
    static bool SaveMissionType();
    static bool HasMissionObjectData();
    static void SaveMissionTypeCount();

    /// Fills all fields from the current level.
    void InitDataWithStageData();
    static void SetDefaultMissionType();
    /// No field needs it.
    void OnDataChanged() {}

    // ---- Goals as texts: "1:20,301:5:2" are 20 lemons, and 5 bears of which 2 are on the board at a time

    /// onEnable: the hidden objects are counted on the board.
    void SetMissionBlockTypeCount(const StageData& inLevel, bool onEnable);
    void SetHiddenBlockTypeCountByBoard(const StageData& inLevel);
    static void AppendTypeCount(std::string& ioText, int inType, int inCount);

    void OnMissionBlockValueEnded();
    /// Goals that a text doesn't name stay.
    static bool SaveMissionTypeInfo(std::string_view inText);
    static bool SaveMissionBlockData(std::string_view inText);
    static void SaveMissionObjectData();
    static bool SaveMissionBoardTypeInfo(std::string_view inText);
    static bool SaveMissionHiddenObjTypeInfo(std::string_view inText);

    // ---- The cells on which items may land

    void SetItemEnableIndice(const StageData& inLevel);
    static void SetItemEnableIndice(InputField& outField, const std::vector<int>* inIndice);
    void OnItemEnableIndiceChanged(Ref<InputField> inField);

    Ref<InputField> stageName;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;
    void OnShow() override;

private:
    void OnMissionBoardValueEnded();
    void OnMissionHiddenObjValueEnded();

    Ref<InputField> stageMode, turnCount, timeSec, boardSize, normalBlocks, blockTypes, boardTileTypes;
    Ref<InputField> _hiddenObjTypes, _tutorialId;
    std::vector<Ref<InputField>> _itemEnableIndice;
    Ref<MTWeatherLayer> _weatherLayer;
};

/// Where everybody finds the settings.
struct MTLayerManager {
    static MTLayerManager& It();
    Ref<::MTSettingLayer> MTSettingLayer;
};
