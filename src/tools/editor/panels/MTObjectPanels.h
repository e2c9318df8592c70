#pragma once
#include "tools/editor/board/MTWarpController.h"

class InputField;
class Label;
struct DroneData;

/// The panel of one thing on the board. What the level lacks for it is made when the panel opens.
class MTObjectPanel : public MRVBehaviour {
public:
    /// Empties its texts.
    void ClearData();
    void Fields(FieldList& f) override;

protected:
    void Open(int inIndex);

    Ref<Label> _txtIndex;
    int _index = -1;
};

/// Bunnies hide in chosen bushes, or so many of them anywhere. The goal is always to find all of them.
class MTBushBunnySettingLayer : public MTObjectPanel {
public:
    void Activate(int inIndex);
    void ClearData();
    void OnExistenceValueChanged();
    void OnRandomSettingValueChanged();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    void ShowTotal();
    void OnBunniesChanged();

    Ref<InputField> _inputFieldExistence, _inputFieldRandomSetting;
    Ref<Label> _txtTotalCount;
};

class MTDroneSettingLayer : public MTObjectPanel {
public:
    void Activate(int inIndex);
    /// It becomes the last of the drones that collect this.
    void OnBlockTypeValueChanged();
    void OnBlockCountValueChanged();
    void OnDropIndexValueChanged();
    void OnDropBlockTypeValueChanged();
    /// The drone that had this rank gets the old one.
    void OnDropOrderValueChanged();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    DroneData Drone() const;
    /// False when the field holds no number of 0 or more.
    bool Take(const InputField& inField, int DroneData::*inValue, std::string_view inLogged);

    Ref<InputField> _ifBlockType, _ifBlockCount, _ifDropIndex, _ifDropBlockType, _ifOrder;
};

class MTPopcornSettingLayer : public MTObjectPanel {
public:
    static constexpr int DEFAULT_POPCORN_COUNT = 3;

    void Activate(int inIndex);
    void CreateNewData();
    void OnPopcornCountValueChanged();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<InputField> _ifPopcornCount;
};

/// The id of one end of a warp.
class MTWarpSettingLayer : public MTObjectPanel {
public:
    /// The end's two indices, its old id and its new one.
    using OnValueChanged = Callback<int, int, int, int>;

    void Activate(const MTWarpInfo& inEnd, OnValueChanged inOnValueChanged);
    void OnWarpIdValueEnded();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Routine Co_Focus();

    Ref<InputField> _ifWarpId;
    MTWarpInfo _end;
    OnValueChanged _onValueChanged;
};
