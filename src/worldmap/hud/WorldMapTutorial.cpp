#include "worldmap/hud/WorldMapTutorial.h"
#include "engine/interface/Button.h"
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
        sceneObject().Destroy();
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
