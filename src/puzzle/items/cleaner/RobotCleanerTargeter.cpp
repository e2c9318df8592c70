/*
 * Stretches one beam from the cleaner to the last cell of its way, widens it for the red cleaner,
 * and sets the drift of its particles to match the length.
 */
#include "puzzle/items/cleaner/RobotCleanerTargeter.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/items/cleaner/RobotCleaner.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(RobotCleanerTargeter);

void RobotCleanerTargeter::Fields(FieldList& f)
{
    f("beam", _renderer)("wind", _particle1)("tip", _tip);
}

void RobotCleanerTargeter::Init()
{
    _renderer->SetSprite(InGameResourceManager::It().GetSprite(CleanerKind::Current().beam));
}

void RobotCleanerTargeter::SetScaleEffect(int inSrcIndex, const std::vector<int>& inRemovableIndice)
{
    // Stands in for a length of zero, by which the tip's scale would be divided.
    constexpr float SHORTEST = 0.1f;
    const bool isEmpty = inRemovableIndice.empty();
    const float distance =
        isEmpty ? SHORTEST : IndexUtil::GetDistanceBetween(inSrcIndex, inRemovableIndice.back());
    const float length = isEmpty ? SHORTEST : distance / TARGET_WIDTH;
    const float width =
        RobotCleanerManager::It().IsRedCleaner
            ? RobotCleaner::RED_CLEANER_REMOVAL_RANGE / RobotCleaner::CLEANER_ORIGIN_REMOVAL_RANGE
            : 1;
    transform().SetLocalScale({length, width, transform().LocalScale().z});
    // Undoes the beam's own scale. At a distance of 330 the length is 0.5, the tip gets 2 and the
    // drift is 50; a red range of 150 makes the width about 2.27.
    _tip->transform().SetLocalScale({1 / length, 1 / width, 1});
    SetParticleVelocity(distance / TARGET_WIDTH * 100);
}

void RobotCleanerTargeter::SetParticleVelocity(float inDistance)
{
    _particle1->SetDrift({inDistance, 0});
}
