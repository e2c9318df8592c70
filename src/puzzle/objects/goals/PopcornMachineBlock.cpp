/*
 * Counts the hits on a machine and turns every third into a batch of popcorn. StartBatch waits a
 * moment, has the sliding manager stop the blocks, and asks PopcornManager to throw. Each popcorn,
 * or each missing one, comes back through OnCreatePopcorn; when the numbers agree, Co_EndBatch
 * puts the batch on the board and lets the blocks slide again. While _isCreating is set, further
 * hits are ignored.
 */
#include "puzzle/objects/goals/PopcornMachineBlock.h"
#include "base/Text.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/MissionObjectData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/PopcornManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

COMPONENT(PopcornMachineBlock);

using namespace EBlockAnimationType;

void PopcornMachineBlock::Init(int inIndex, int inType)
{
    Block::Init(inIndex, inType);
    ReInit(inIndex, inType);
}

void PopcornMachineBlock::ReInit(int inIndex, int /*inType*/)
{
    constexpr int WITHOUT_RECORD = 3;
    const auto& records = *StageDataManager::It().StageData.MissionObjectData->PopcornMachineDatas;
    const auto record = std::ranges::find(records, inIndex, &PopcornMachineData::Index);
    // A machine that the level does not list throws three; a listed count is held to the number of
    // cells, as each popcorn needs its own.
    _makingCount = record == records.end() ? WITHOUT_RECORD : std::min(record->PopcornCount, CELL_COUNT);
}

void PopcornMachineBlock::Clear()
{
    Block::Clear();
    StopAllRoutines();
    _currentHitCount = 0;
    _createdPopcorns.clear();
    _isCreating = false;
}

// ---- Hits

void PopcornMachineBlock::GetAttacked()
{
    if (_isCreating || InGameFlowManager::It().IsLastbloop())
        return;
    DrawHits(++_currentHitCount);
    DisplaySound();
    // The callback reads the count when the animation ends, not now. After the third hit
    // StartBatch has already set it to 0 by then, so the machine returns to popper_0 and IDLE.
    AnimateBlock(GetRemovalAnimationType(_currentHitCount),
                 {this, [this] {
                      DrawHits(_currentHitCount);
                      AnimateBlock(GetIdleAnimationType(_currentHitCount));
                  }});
    if (_currentHitCount == MAX_HIT_COUNT)
        StartBatch();
}

void PopcornMachineBlock::DisplaySound() const
{
    StageSound::Play(Text::Format("Block_PopcornMachine{0}", _currentHitCount));
}

void PopcornMachineBlock::DrawHits(int inCount)
{
    DrawSpriteByName(Text::Format("popper_{0}", inCount));
}

int PopcornMachineBlock::GetIdleAnimationType(int inCount)
{
    return inCount == 1 ? IDLE2 : inCount == 2 ? IDLE3 : IDLE;
}

int PopcornMachineBlock::GetRemovalAnimationType(int inCount)
{
    // The removal types are taken to follow each other: a count of 2 gives REMOVE_1 + 1.
    return inCount >= 1 && inCount <= MAX_HIT_COUNT ? REMOVE_1 + inCount - 1 : IDLE;
}

// ---- A batch

void PopcornMachineBlock::StartBatch()
{
    _currentHitCount = 0;
    // The count is already back at 0, so a machine with nothing left to throw still goes through
    // its three pictures.
    if (_makingCount < 1)
        return;
    // The move isn't over while the machine takes its breath.
    _isCreating = IsGettingAttack = true;
    const Callback<> launch = {this, [this] {
                                   PopcornManager::It().CreatePopcorn(
                                       Index, _makingCount, {this, &PopcornMachineBlock::OnCreatePopcorn});
                               }};
    StageRun::Later(CREATE_POPCORN_DELAY_TIME,
                    {this, [=] { BlockSlidingManager::It().StopAllBlock(launch); }});
}

void PopcornMachineBlock::OnCreatePopcorn(Ref<PopcornBlock> inBlock)
{
    // A missing popcorn lowers the target for good. With 3 wanted and 2 free cells, the one null
    // brings _makingCount to 2, and the batch ends when the second popcorn lands. With no free
    // cell, three nulls bring it to 0, which equals the empty list and ends the batch too.
    if (inBlock)
        _createdPopcorns.push_back(inBlock);
    else
        --_makingCount;
    if (int(_createdPopcorns.size()) == _makingCount)
        StartRoutine(Co_EndBatch());
}

// A blast may have reached the cell of an early popcorn while it waited for the others.
Routine PopcornMachineBlock::Co_EndBatch()
{
    const auto hasLanded = [](const Ref<PopcornBlock>& popcorn) {
        return LayerManager::It().BlockLayer->IsSettledAt(popcorn->Index);
    };
    while (!std::ranges::all_of(_createdPopcorns, hasLanded))
        co_await NextFrame{};
    _isCreating = IsGettingAttack = false;
    // The list is emptied as it is taken, so the next batch counts from zero.
    for (const Ref<PopcornBlock>& popcorn : std::exchange(_createdPopcorns, {}))
        popcorn->UpdateBlock();
    BlockSlidingManager::It().SlideAllStoppedBlock();
}
