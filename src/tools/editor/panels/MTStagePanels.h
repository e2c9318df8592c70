#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/sliding/GravityEffector.h"

class InputField;
class StageData;

/// The arrows that show a player which way blocks fall. Its lists only add; an empty first field clears both.
class MTGravityEffectSettingLayer : public MRVBehaviour {
public:
    void Activate();
    void LoadStartingIndice();
    /// "14-25:26,30-41": from 14 to 25 and 26, from 30 to 41.
    void LoadAtoBIndice();
    void SaveStartingIndice();
    void SaveAtoBIndice();
    /// Shows them on the editor's board.
    void Simulate();
    void ClearData();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnShow() override;
    void OnHide() override;

private:
    void SaveData();

    Ref<InputField> _ifStartingIndice, _ifAtoBIndice;
    std::unique_ptr<GravityEffector> _gravityEffector;
};

/// How soon the robot cleaner comes, and where it lands. Its lists only add, until they are cleared.
class MTRobotCleanerSettingLayer : public MRVBehaviour {
public:
    void Activate();
    void OnMaxValueChanged();
    /// "-1" clears them.
    void OnIndiceToCreateChanged();
    /// An empty text clears them.
    void OnForbiddenChanged();
    void SaveData();
    /// A click on the board has written the field.
    void OnFieldChanged(Ref<InputField> inField);
    void ClearData();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;
    void OnHide() override { SaveData(); }

private:
    Ref<InputField> _ifMaxValue, _ifIndiceToCreate, _ifForbiddenIndice;
};

/// The field of the rain: "10:5,3:1" are the moves that are left when it begins and when it ends.
class MTWeatherLayer : public MRVBehaviour {
public:
    void SetRainyData(const StageData& inLevel);
    void SetData(const StageData& inLevel) { SetRainyData(inLevel); }
    void OnRainyTurnValueChanged();
    const std::string& GetRainyTurnText() const;

    void Methods(MethodList& m) override;
};
