#include "puzzle/items/cleaner/CleanerEnergyFactory.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/cleaner/CleanerEnergy.h"
#include "puzzle/presentation/combo/ComboText.h"
#include "puzzle/presentation/effects/EffectLayer.h"

/// Takes an object, which waits on the effect layer, where the reset finds it.
template <class T> static Ref<T> Take(TemplatePool<T>& ioPool)
{
    const Ref<T> taken = ioPool.Get(LayerManager::It().EffectLayer->sceneObject());
    taken->sceneObject().SetActive(false);
    return taken;
}

void CleanerEnergyFactory::Preload()
{
    _comboTexts.Preload(PRELOAD_COUNT + 1);
    _energyObjects.Preload(PRELOAD_COUNT + 1);
}

Ref<ComboText> CleanerEnergyFactory::GetComboText()
{
    return Take(_comboTexts);
}

Ref<CleanerEnergy> CleanerEnergyFactory::GetGaugeEnergy()
{
    return Take(_energyObjects);
}

void CleanerEnergyFactory::PushComboText(Ref<ComboText> inText)
{
    _comboTexts.Push(inText);
}

void CleanerEnergyFactory::PushGaugeEnergy(Ref<CleanerEnergy> inOrb)
{
    _energyObjects.Push(inOrb);
}

void CleanerEnergyFactory::Clear(bool isRestart)
{
    if (const auto& effects = LayerManager::It().EffectLayer) {
        _comboTexts.TakeBack(effects->sceneObject());
        _energyObjects.TakeBack(effects->sceneObject());
    }
    if (!isRestart)
        ReleasePool();
}

void CleanerEnergyFactory::ReleasePool()
{
    _comboTexts.Release();
    _energyObjects.Release();
}
