#include "engine/files/Package.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/items/vesko/PopupVesko.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupManager.h"

/// Shows Vesko's game, and anew whenever it was left: `./run --scene Vesko`. Nobody has logged in, so the
/// tables are those that the package holds for our server.
class VeskoScene : public MRVBehaviour {
protected:
    void OnStart() override
    {
        Json tables;
        for (const std::string name : {"vesko_level_mrv", "vesko_type_mrv"})
            tables.Set(
                name,
                Json().Set("data", Json::Parse(Package::Read("tables/" + name, ".json").value_or("[]"))));
        Statics::Instance().Parse(tables);
    }

    void OnUpdate() override
    {
        if (PopupManager::Instance().hasNoPopup())
            PopupManager::Instance().Show<PopupVesko>();
    }
};

COMPONENT(VeskoScene);
