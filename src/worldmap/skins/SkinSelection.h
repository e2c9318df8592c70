#pragma once
#include "engine/SceneObject.h"
#include "server/data/rows/World.h"

class Animator;
class SkinChangeTableView;
class WorldObject;

/// The panel in which the player tries the skins of a group of structures on, and keeps or buys one. In a
/// mission he only chooses: the story pays.
class SkinSelection : public Component {
public:
    /// Calls back when it has closed: with the skin that he has confirmed, or with "". While it is open, this
    /// turns it to another group. The camera goes to the position unless that is all zero.
    void Open(const std::string& inGroupId, Callback<const std::string&> inCallback, bool inMissionMode,
              Vec3 inTargetPosition);
    /// Gives the structures their old look back. False when it wasn't open.
    bool Cancel();
    void OnOK();
    void SelectItem(int inIndex, bool inForce);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    void OnCancel() { Cancel(); }
    void Confirm(bool inIsNew);
    void ConfirmIfWorn(bool inIsNew);
    /// On all of the group, and then the skin's resting one.
    void PlayOnGroup(const std::string& inAniId);
    void Restore();
    void PlayCameraMotion();
    void Close(bool inOK);
    /// The ends of the panel's clips call these.
    void PostOpen() { _animating = false; }
    void PostClose();

    Ref<SceneObject> _btnCancel;
    Ref<Animator> _animator;
    Ref<SkinChangeTableView> _tableView;

    std::string _groupId;
    std::vector<Ref<WorldObject>> _groupArr;
    std::vector<ServerStatics::WorldStructureSkin> _skinDataArr;
    int _curIndex = 0;
    /// How the group looked before.
    std::string _initAnimationKey;
    int _initLayer = 0;
    Vec3 _targetPosition;
    Callback<const std::string&> _callback;
    bool _isMissionMode = false, _animating = false, _isOK = false;
};
