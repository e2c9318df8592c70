#include "engine/interface/Label.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"

/// Names the build and the player in a corner of the town; players never see it.
class WorldMapUserId : public Component {
protected:
    void OnStart() override
    {
        using Build = MrvBuildSettings;
        sceneObject().SetActive(!Build::IsService());
        const auto label = GetComponent<Label>();
        if (Build::IsService() || !label)
            return;
        label->SetFontSize(16);
        label->SetText(Text::Format("{0} {1}{2} {3}", Build::CLIENT_VERSION(), Build::IsDev() ? "D" : "QA",
                                    GameConfig::DEV_TESTER() ? "(T)" : "",
                                    ServerModel::Instance().user_id()));
    }
};

COMPONENT(WorldMapUserId);
