/*
 * Collects the cells of the level's gravity paths into layers by their distance from a start, then
 * shows arrows layer after layer. The layers are built once, in the constructor, while each
 * arrow's direction is read anew at display time. ShowEffect is handed to the time manager as a
 * callback and runs the display as a routine of the layer component.
 */
#include "puzzle/sliding/GravityEffector.h"
#include "puzzle/level/GravityEffectData.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/session/InGamePassedTimeManager.h"

namespace {
constexpr float DELAY_FOR_EACH_EFFECT = 0.075f;
constexpr float DELAY_FOR_DISPLAYING_EFFECT = 5;
} // namespace

GravityEffector::GravityEffector(Component& inLayer, const GravityEffectData& inPaths) : _layer(inLayer)
{
    for (int start : inPaths.StartingIndice()) {
        // Fresh for each start, so a cell reached from two starts is listed once for each.
        CellSet visited;
        AddPath(start, 0, inPaths, visited);
    }
    InGamePassedTimeManager::It().AddInteractedCallback(DELAY_FOR_DISPLAYING_EFFECT,
                                                        Callback<>(this, &GravityEffector::ShowEffect));
}

// Paths may branch, and lead back to where they were.
void GravityEffector::AddPath(int inIndex, size_t inLayer, const GravityEffectData& inPaths,
                              CellSet& ioVisited)
{
    // The visited check ends a path that loops. The walk goes deep first, so a cell keeps the
    // layer of the first visit, which need not be the shortest way.
    if (!IsCell(inIndex) || ioVisited[inIndex])
        return;
    ioVisited.set(inIndex);
    _layers.resize(std::max(_layers.size(), inLayer + 1));
    _layers[inLayer].push_back(inIndex);

    const GravityManager& gravity = GravityManager::It();
    const int next = gravity.GetNextIndex(inIndex);
    if (next < 0)
        return;
    // The walk follows gravity only while its direction stays the same; at a turn it goes on
    // through links alone.
    if (gravity.GetGravityAt(next) == gravity.GetGravityAt(inIndex))
        AddPath(next, inLayer + 1, inPaths, ioVisited);
    if (const auto* links = inPaths.AtoBIndice().Find(inIndex))
        for (int link : *links)
            AddPath(link, inLayer + 1, inPaths, ioVisited);
}

void GravityEffector::ShowEffect()
{
    // A running display is not started anew, and a call while held back is dropped, not kept for
    // later.
    if (!_effect.IsRunning() && !IsHeldBack())
        _effect = _layer->StartRoutine(Co_ShowLayers());
}

// The last layer only tells where the arrows before it point.
Routine GravityEffector::Co_ShowLayers()
{
    co_await Seconds{DELAY_FOR_EACH_EFFECT};
    // Adding to i instead of subtracting from the unsigned size keeps an empty list from wrapping
    // round. With three layers, 0 and 1 show arrows.
    for (size_t i = 0; i + 1 < _layers.size(); ++i) {
        for (int index : _layers[i]) {
            const int gravity = GravityManager::It().GetGravityAt(index);
            if (EDirectionUtil::IsMainDirection(gravity))
                ShowArrow(index, EDirectionUtil::DirectionToDegree(gravity));
        }
        co_await Seconds{DELAY_FOR_EACH_EFFECT};
    }
}
