#include "app/startup/StartUp.h"
#include "engine/SceneObject.h"

/// Logs in, and then shows a tool that needs the server's tables.
class AfterLogIn : public Component {
public:
    void Fields(FieldList& f) override { f("tool", _tool); }

protected:
    void OnStart() override { StartRoutine(Co_Show()); }

private:
    Routine Co_Show()
    {
        co_await StartUp::Co_LogInUnasked();
        _tool->SetActive(true);
    }

    Ref<SceneObject> _tool;
};

COMPONENT(AfterLogIn);
