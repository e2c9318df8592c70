#include "puzzle/items/cleaner/CleanerOpeningEffect.h"
#include "engine/motion/VideoPlayer.h"
#include "ui/sound/SoundManager.h"

COMPONENT(CleanerOpeningEffect);

void CleanerOpeningEffect::Fields(FieldList& f)
{
    f("video", _video);
}

void CleanerOpeningEffect::PlayVideo(Callback<> onEnd)
{
    _callback = std::move(onEnd);
    PlayVideo("RobotCleanerOpening.mp4", {this, &CleanerOpeningEffect::OnVideoComplete});
}

void CleanerOpeningEffect::PlayVideo(std::string_view inFileName, Callback<> onEnd)
{
    _video->Show(inFileName, std::move(onEnd));
}

void CleanerOpeningEffect::OnVideoComplete()
{
    _video->sceneObject().SetActive(false);
    SoundManager::Instance().Play("BGM_Ingame", "bgm");
    sceneObject().Destroy();
    std::exchange(_callback, {})();
}
