#pragma once
#include "foundation/lifetimes/FiniteStateMachine.h"
#include "worldmap/town/WorldMapManager.h"

/// The town's one state; no machine is made for it.
class WorldMapInit : public FSMState<WorldMapManager, WorldMapManager::EState> {
public:
    WorldMapManager::EState state() const override { return WorldMapManager::EState::Init; }
    void Enter(WorldMapManager&) override {}
    void Execute(WorldMapManager&, float) override {}
    void Exit(WorldMapManager&) override {}
};
