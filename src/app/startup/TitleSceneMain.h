#pragma once
#include "engine/SceneObject.h"

class GaugeBar;
class Label;

/// The first scene. It brings the game from nothing to the world map, one step after the other, and tells the
/// player which. A step that can't be done asks the player what to do, and ends when it is done.
class TitleSceneMain : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;

private:
    /// The names of the steps are the keys of the texts that the player reads meanwhile.
    struct Step {
        const char* name;
        Routine (TitleSceneMain::*run)();
    };
    static const Step STEPS[];
    Routine Co_initialize();
    Routine PROC_INIT_LOCAL_DATA();
    Routine PROC_LOGIN_GAMESERVER();
    Routine PROC_INIT_CONTROLLERS();
    Routine PROC_UPDATE_INGAME_CACHED_DATA();
    Routine PROC_GOTO_LOBBY();

    Routine LoginToGameServiceServer();
    Routine LoadLocaleFromRemote(std::string inUrl);

    Ref<GaugeBar> _loadingBar;
    Ref<Label> _name;
    std::string _cachedStaticsVersions;
};
