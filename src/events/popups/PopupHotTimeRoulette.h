#pragma once
#include "server/client/request/ServerCall.h"
#include "ui/MrvPopup.h"

class HotTimeRoulette;

/// Lets the player spin the wheel, once in each of its daily windows.
class PopupHotTimeRoulette : public MrvPopup, public I_WorldMapUI {
public:
    /// The id of the roulette that is to be seen, until he has spun it and seen his prize; -1 for none.
    static int GetUsableEventId();
    static bool CheckUsable() { return GetUsableEventId() >= 0; }

    bool TopUIEnable() const override { return false; }
    bool BottomUIEnable() const override { return false; }

    void OnSpin();
    void ShowReward();
    /// Does nothing once the wheel turns.
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    void ProcessSpin(int inEventId);
    void OnSpinAnswered(bool inIsSuccess);
    void Leave(const std::string& inWhy);
    void PutCharacterAbove(const MrvPopup& inPopup);

    Ref<HotTimeRoulette> _roulette;
    Ref<SceneObject> _btnExit;
    ServerCall _spin;
    std::string _rewardItemIds;
};
