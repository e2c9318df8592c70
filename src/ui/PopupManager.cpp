#include "ui/PopupManager.h"
#include "foundation/lifetimes/MrvSingletonManager.h"

PopupManager& PopupManager::Instance()
{
    return *MrvSingletonManager::Get<PopupManager>();
}

void PopupManager::LoadFromUrl(Callback<Ref<SceneObject>>, std::string_view inUrlPath, bool)
{
    throw std::logic_error(Text::Format("downloading popups is not implemented: {0}", inUrlPath));
}
