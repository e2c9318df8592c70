#pragma once
#include "base/Callback.h"
#include "engine/Geometry.h"
#include "puzzle/items/cleaner/RobotCleanerPosFinder.h"

struct BlockRemovalInfo;

/// The energy that special blocks and their chains give, and the robot cleaners that are made of it. It grows
/// at once; `CleanerGaugeUI` shows it when its orb has arrived, and asks for the cleaners.
class CleanerEnergyManager : public Tracked {
public:
    /// The red cleaner needs only this part of the energy.
    static constexpr float RED_CLENAER_GAUGE_VALUE = 0.66f;

    static CleanerEnergyManager& It();

    void Init();
    void Clear(bool isRestart);

    // ---- Charging

    /// Not before the stage that brings the cleaner, and not in the bonus.
    bool GaugeChargeable() const;
    /// A blast begins, or a rainbow has hit.
    void CreateGaugeEnergy(const BlockRemovalInfo& inInfo, int inReservedIndex);
    void CreateNormalEnergyAt(int inIndex, int inRemovalType);
    /// The so-manyth block of a chain fires. Its orb follows later, from where its number has risen to.
    void SetComboGaugeData(int inCount) { SetProgressData(GetConvertedValue(GetComboGaugePercent(inCount))); }
    void CreateComboEnergyAt(Vec3 inPos, int inComboCount);
    /// In the units of the gauge.
    void SetProgressData(float inValue);
    /// An orb flies to the gauge.
    void DisplayEnergyAt(Vec3 inPos, Callback<> onArrived);

    /// Parts of a usual level's gauge, and what such a part is worth in this level.
    static float GetSpecialBlockGaugePercent(int inRemovalType);
    static float GetComboGaugePercent(int inComboCount) { return inComboCount < 3 ? 0.1f : 0.15f; }
    float GetConvertedValue(float inValue) const { return inValue * _gaugeDivideValue; }

    // ---- Making cleaners

    float GaugeData() const { return _gaugeData; }
    /// No move ends while it is.
    bool IsFull() const;
    /// One after the other, for as long as it is full.
    void CreateCleaner(Callback<> onCreated);
    /// Fingers wait.
    bool IsCreatingCleaner() const { return _isCreatingCleaner; }
    void SetCreatingCleaner(bool isCreating) { _isCreatingCleaner = isCreating; }

private:
    void SendOrb(Vec3 inPos, float inValue);
    void SendCleaner(Callback<> onCreated);
    void CreateNextCleaner(Callback<> onCreated);

    /// None between two stages.
    std::optional<RobotCleanerPosFinder> _robotCleanerPosFinder;
    float _gaugeData = 0, _gaugeDivideValue = 0;
    bool _isCreatingCleaner = false;
};
