/*
 * Runs the opening display and finds its end by counting. DisplayUI starts the zoom, the panels
 * and the wave side by side. The wave has a counter of its own for its blocks and reports to
 * OnDisplayed once, like a panel; the third report calls the caller back. The zoom isn't counted.
 */
#include "puzzle/session/InGameInitiator.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/StageRun.h"

float InGameInitiator::CameraSize()
{
    // On a 3:4 screen the aspect is 0.75 and the factor below 1.333 / 0.75, about 1.78. The lower
    // bound of 1 keeps the size from shrinking.
    const float aspect = Camera::Main()->Aspect();
    if (aspect > GameConfig::RESOLUTION_4_3_RATIO)
        return GameConfig::INGAME_CAMERA_ORTHO_SIZE;
    // On an upright screen the board still has the width that it has on one of 4:3.
    return GameConfig::INGAME_CAMERA_ORTHO_SIZE_4_3 * std::max(1.f, 4 / 3.f / aspect);
}

void InGameInitiator::DisplayUI(Callback<> onDisplayed)
{
    _objectDisplayedCount = 0;
    _onAllDisplayed = std::move(onDisplayed);
    Camera& camera = *Camera::Main();
    Tween::Number(camera, camera.OrthographicSize(), CameraSize(), 0.5f,
                  {&camera, &Camera::SetOrthographicSize});
    // OnDisplayed has to come from here twice, once for each panel, or the count never reaches
    // three.
    LayerManager::It().InGameUI->ShowLeftUI(0.3f, 0.6f, 0.5f, {this, &InGameInitiator::OnDisplayed});
    StageRun::Later(0.25f, {this, &InGameInitiator::DisplayObjects});
}

void InGameInitiator::DisplayObjects()
{
    constexpr float DELAY_PER_DIAGONAL = 0.05f, FADING_TIME = 0.4f;
    // One for this loop, so that a board without colours ends the wave as well.
    _fadingBlockCount = 1;
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(index);
        if (!block || !EBlockTypeUtil::IsNormalBlock(block->Type))
            continue;
        ++_fadingBlockCount;
        // The delay grows with row plus column: row 2, column 3 starts after 5 * 0.05 = 0.25
        // seconds, together with row 3, column 2.
        StageRun::Later(
            (index / COLUMN_COUNT + index % COLUMN_COUNT) * DELAY_PER_DIAGONAL,
            {this, [=, this] {
                 block->AnimateBlock(EBlockAnimationType::FADE_IN);
                 Tween::Fade(*block->Renderer(), 1, FADING_TIME).OnComplete(this, &InGameInitiator::OnFadeIn);
             }});
    }
    // Gives back the loop's own count. Without coloured blocks this is what brings it to 0.
    OnFadeIn();
}

void InGameInitiator::OnFadeIn()
{
    if (--_fadingBlockCount == 0)
        StageRun::Later(0.5f, {this, &InGameInitiator::OnDisplayed});
}

// The two panels and the wave.
void InGameInitiator::OnDisplayed()
{
    constexpr int DISPLAYING_OBJECT_SET_COUNT = 3;
    if (++_objectDisplayedCount == DISPLAYING_OBJECT_SET_COUNT)
        _onAllDisplayed();
}
