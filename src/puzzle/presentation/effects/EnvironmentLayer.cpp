#include "puzzle/presentation/effects/EnvironmentLayer.h"
#include "base/Text.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/popups/PopupInGameInduce.h"
#include "puzzle/presentation/background/InGameBGMotion.h"
#include "server/data/rows/Mission.h"

COMPONENT(EnvironmentLayer);

namespace {
constexpr const char* BG_MOTION_EPISODE_PATH = "Prefabs/Ingame/UI/Environment/InGameBgMotionEpisode";

float GetRightBgPosition()
{
    constexpr int POS_DELTA_X = -30, POS_DELTA_X_EP_2 = -60, POS_DELTA_X_FOR_4_3_RATIO_EP_2 = -55;
    const bool isWide = Camera::Main()->Aspect() > GameConfig::RESOLUTION_4_3_RATIO;
    const int delta = ServerStatics::Mission::GetCurrentEpisodeId() != 2 ? POS_DELTA_X
                      : isWide                                           ? POS_DELTA_X_EP_2
                                                                         : POS_DELTA_X_FOR_4_3_RATIO_EP_2;
    return float(GameConfig::RESOLUTION_WIDTH + delta);
}

int GetShakeAnimationType(int inType)
{
    using namespace EBlockType;
    return inType == SPECIAL_MATCH_LT || inType == SPECIAL_RAINBOW ? 0 : inType == SPECIAL_CLEANER ? 1 : -1;
}
} // namespace

void EnvironmentLayer::Init()
{
    const int episode = ServerStatics::Mission::GetCurrentEpisodeId();
    if (!GameConfig::INGAME_MAP_EDITOR)
        CreateBGMotion(episode < 0 ? 1 : episode);
}

void EnvironmentLayer::CreateBGMotion(int inEpisodeId)
{
    const std::string path = Text::Format("{0}_{1}", BG_MOTION_EPISODE_PATH, inEpisodeId);
    if (!Template::Exists(path))
        return;
    _bgMotion = Template::Instantiate(path, sceneObject())->GetComponent<InGameBGMotion>();
    _bgMotion->transform().SetLocalPosition({GetRightBgPosition(), GameConfig::RESOLUTION_HEIGHT / 2.0f, -1});
    _bgMotion->DisplayIdle();
}

void EnvironmentLayer::Shake(int inType)
{
    if (_bgMotion)
        _bgMotion->DisplayShakeAnimation(GetShakeAnimationType(inType));
    if (!_cameraShake.IsRunning())
        _cameraShake = Tween::ShakePosition(Camera::Main()->transform(), 0.3f, 2);
}
