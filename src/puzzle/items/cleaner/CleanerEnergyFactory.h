#pragma once
#include "puzzle/board/TemplatePool.h"

class CleanerEnergy;
class ComboText;

/// The orbs that fly to the cleaner's gauge, and the numbers of chains. Both come back by themselves.
class CleanerEnergyFactory {
public:
    static constexpr int PRELOAD_COUNT = 6;

    void Preload();
    /// Inactive, until they are told where to go.
    Ref<ComboText> GetComboText();
    Ref<CleanerEnergy> GetGaugeEnergy();
    void PushComboText(Ref<ComboText> inText);
    void PushGaugeEnergy(Ref<CleanerEnergy> inOrb);
    /// Takes back what is in the air, and without a restart gives all of them up.
    void Clear(bool isRestart);
    void ReleasePool();

private:
    TemplatePool<ComboText> _comboTexts{"Prefabs/Ingame/UI/Combo/ComboText"};
    TemplatePool<CleanerEnergy> _energyObjects{
        "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserGaugeTrail_0"};
};
