#pragma once
#include "base/DateTime.h"
#include "base/OrderedMap.h"
#include "server/data/rows/Mission.h"

enum class EMissionType {
    /// The player chooses it from the list.
    NORMAL = 1,
    /// It plays by itself.
    CONNECTION = 100,
};

/// Which missions the player can take now, and how far he has come with them.
class MissionEventManager {
public:
    using Mission = ServerStatics::Mission;
    /// When the time of a group's mission is over.
    struct TimeMissionData {
        TimeMissionData(std::string inGroupId, std::string_view inUnixSeconds);
        std::string groupId;
        DateTime completeTm;
    };
    static MissionEventManager& Instance();

    /// With each new town: takes the table as it is now. The rows that it hands out hold until the next call.
    void Initialize();

    /// Those that aren't done, and whose forerunners are; one that takes time stays until it is cleared.
    std::vector<const Mission*> GetMissionList(int inAreaId, EMissionType inMissionType) const;
    /// What the town does next by itself.
    struct Next {
        /// nullptr when none follows.
        const Mission* mission = nullptr;
        /// Nothing is left to do in this area, and there is another.
        bool isAreaOver = false;
    };
    Next WhatComesNext(int inAreaId) const;
    static bool IsCompleteMission(std::string_view inMissionId);
    /// By mission, when its time is over on the server's local clock.
    OrderedMap<std::string, DateTime> GetPlayingTimeMissionData() const;

    // ---- Counts. Here a mission is complete as soon as it has begun

    /// Of those that cost stars.
    int GetTotalMissionCount(int inAreaId, EMissionType inMissionType,
                             std::string_view inSampleSubType) const;
    int GetCompleteMissionCount(int inAreaId, EMissionType inMissionType,
                                std::string_view inSampleSubType) const;
    /// 0 for what is no group.
    int GetTotalMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                      std::string_view inGroupId) const;
    int GetCompleteMissionCountByGroupId(int inAreaId, EMissionType inMissionType,
                                         std::string_view inGroupId) const;
    float GetMissionCompleteRatio(int inAreaId, EMissionType inMissionType) const;

    // ---- What the list still has to tick off. The device remembers it

    const std::vector<std::string>& PrevCompleteMissionIds();
    /// Those that play by themselves aren't in the list, and are passed over.
    void AddPrevCompleteMissionIds(const std::string& inId);
    void ClearPrevCompleteMissionIds();

private:
    struct Tally {
        int total = 0, begun = 0;
    };
    template <class F> Tally Count(int inAreaId, EMissionType inType, F inIsMeant) const;
    Tally CountSubType(int inAreaId, EMissionType inType, std::string_view inSubType) const;
    Tally CountGroup(int inAreaId, EMissionType inType, std::string_view inGroupId) const;
    void LoadPrevCompleteMissionIds();
    void SavePrevCompleteMissionIds() const;

    std::vector<Mission> _missions;
    std::vector<std::string> _prevCompleteMissionIds;
};
