#include "worldmap/hud/WorldMapTutorial.h"
#include "engine/interface/Button.h"
#include "engine/motion/Tween.h"
#include "server/client/model/ServerModel.h"

COMPONENT(WorldMapTutorial);
COMPONENT(WorldMapTutorialButtonTrigger);

bool WorldMapTutorial::IsDue()
{
    const ServerModel& model = ServerModel::Instance();
    return model.currentStage() == 2 &&
           !model.mission_stat_set.Has(std::string_view("AREA01_ABORTWORK_BROKENWOOD"));
}

void WorldMapTutorial::OnCreate()
{
    Messages<MessageTrigger>().Add(this, [this](const MessageTrigger& inMessage) {
        if (inMessage.TriggerKey != _keyForClose)
            return;
        CompleteCallback();
        // Meanwhile the list darkens the town in its turn.
        Tween::Fade(*GetComponent<CanvasGroup>(), 0, 0.25f).SetEase(EEase::IN_QUAD).OnComplete(this, [this] {
            sceneObject().Destroy();
        });
    });
}

void WorldMapTutorialButtonTrigger::Fields(FieldList& f)
{
    f("_targetButton", _targetButton)("_triggerKey", _triggerKey);
}

void WorldMapTutorialButtonTrigger::OnCreate()
{
    _targetButton->Clicked.Add(this, [this] { Publish(WorldMapTutorial::MessageTrigger{_triggerKey}); });
}
