#include "puzzle/objects/PretzelController.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/PretzelObject.h"
#include "puzzle/objects/water/Drift.h"
#include "puzzle/objects/water/WaterwayController.h"
#include "puzzle/session/StageRun.h"

void PretzelController::CreatePretzelObject(SceneObject& inContainer, int inIndex, int inType)
{
    const auto pretzel =
        InGameObjectPoolManager::It().Pretzels.Get(inContainer, Coordinate::ToBlockPosition(inIndex));
    pretzel->transform().SetLocalScale(1);
    pretzel->Init(inIndex, inType);
    pretzel->Draw();
    _pretzels.push_back(pretzel);
}

Ref<PretzelObject> PretzelController::GetPretzelObjectAt(int inIndex) const
{
    for (const Ref<PretzelObject>& pretzel : _pretzels)
        if (pretzel->Index == inIndex)
            return pretzel;
    return nullptr;
}

void PretzelController::Attack(int inIndex, OnAttacked inCallback)
{
    constexpr float BREAKING_TIME = 0.3f;
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(inIndex);
    if (!pretzel || !pretzel->GetAttacked())
        return inCallback(false);
    std::erase(_pretzels, pretzel);
    ++_breakingCount;
    StageRun::Later(BREAKING_TIME, {this, [=, this] {
                                        --_breakingCount;
                                        inCallback(true);
                                    }});
}

void PretzelController::Sink(int inIndex)
{
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(inIndex);
    if (std::erase(_pretzels, pretzel))
        pretzel->Sink();
}

// ---- On a waterway

void PretzelController::Flow(int inSrcIndex, int inDstIndex, float inSeconds)
{
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(inSrcIndex);
    Drift::Flow(pretzel, Coordinate::ToBlockPosition(inDstIndex), inSeconds, ArriveAt(pretzel, inDstIndex));
}

void PretzelController::SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds)
{
    const Ref<PretzelObject> pretzel = GetPretzelObjectAt(inSinkingIndex);
    Drift::SinkRise(pretzel, inRisingIndex, inSeconds, ArriveAt(pretzel, inRisingIndex));
}

Callback<> PretzelController::ArriveAt(Ref<PretzelObject> inPretzel, int inIndex)
{
    return {this, [=] {
                if (inPretzel)
                    inPretzel->Index = inIndex;
                FacilityManager::It().WaterwayController()->OnObjectMoved(EInGameLayerType::OBSTACLE);
            }};
}
