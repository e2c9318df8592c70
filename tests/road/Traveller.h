#pragma once
#include "Diary.h"
#include "engine/SceneObject.h"
#include "server/data/rows/Mission.h"

class MrvPopup;

/// A player who goes the whole road by touches alone: he agrees, logs in, obeys the lessons, wins each stage
/// with what moves he has to buy, spends his stars, and runs a few errands on the way. He looks at the screen
/// before each touch, so he can be put down anywhere, and goes on after a kill.
class Traveller {
public:
    /// Looks, and does what comes to mind: a few frames.
    void Step();
    /// Throws std::runtime_error, with what he sees, when he gets nowhere or the game's count isn't his.
    void TravelUntil(const std::function<bool()>& inIsThere);

    /// What the stage has cost and brought up to this moment.
    void BookTheStage();

    /// In his town, with nothing left to read.
    bool IsAtHome() const { return _calmSteps >= CALM; }
    /// He has done all missions, and was told that there are no more stages.
    bool HasArrived() const { return diary.Has("all clear"); }
    static std::string WhatHeSees();

    /// When it hurts most to be killed. The diary is saved before he tells.
    enum class EMoment { IN_A_STAGE, JUST_WON, IN_A_SCENE };
    std::function<void(EMoment)> onMoment;
    /// Off when others use his device too.
    bool keepsAccount = true;
    /// What he says when he is asked for it after something has failed.
    bool triesAgain = true;
    Diary diary = Diary::Open();

private:
    /// The last of an arrival comes a second after the town is the player's.
    static constexpr int CALM = 8;

    bool Answer(MrvPopup& inPopup);
    void PassTitle();
    void Play();
    void Move();
    bool HasHadEnough() const;
    void WatchTheTown();
    void ChooseSkin();
    void SetOut();
    /// The first stage is free.
    int PriceInHearts() const { return diary.stage > 1; }
    void BookThePurchase();
    void Tell(EMoment inMoment);
    /// What he could pay for now; none when stars lack.
    const ServerStatics::Mission* NextMission() const;
    bool IsDue(const std::string& inErrand, int inStage) const;

    // ---- A popup each

    void OnAgreement(MrvPopup&);
    void OnStartPopup(MrvPopup&);
    void OnOutOfMoves(MrvPopup&);
    void OnAskedToLeave(MrvPopup&);
    void OnMissionList(MrvPopup&);
    void OnCashShop(MrvPopup&);
    void OnHeartShop(MrvPopup&);
    void OnPaid(MrvPopup&);
    void OnRoulette(MrvPopup&);
    void OnReward(MrvPopup&);
    void OnHeartBox(MrvPopup&);
    void OnHeartFull(MrvPopup&);
    void OnAllClear(MrvPopup&);
    void OnDialog(MrvPopup&);

    int _calmSteps = 0;
    /// Of the stage that he is in.
    Ref<SceneObject> _board;
    int _moves = 0, _coins = 0, _continues = 0, _axes = 0, _price = 0;
    bool _hasWon = false;
    std::vector<int> _takenAlong;
    bool _lacksCash = false;
    int _promisedCash = 0;
    /// So that each popup is booked once, also when another has stood in front of it meanwhile.
    bool IsNew(Ref<MrvPopup> inPopup);
    std::vector<Ref<MrvPopup>> _booked;
};
