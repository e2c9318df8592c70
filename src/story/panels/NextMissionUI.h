#pragma once
#include "engine/Component.h"

class Animator;
class Image;
class Label;

/// Names a mission that has become possible.
class NextMissionPanel : public Component {
public:
    /// Calls back when it leaves: so many seconds after it has come, or with a negative number when it is
    /// told.
    void Begin(Callback<> inCallback, const std::string& inMissionId, float inDuration);
    void Arrive();
    void End();
    void End(std::string_view inMissionId);
    bool CheckMissionId(std::string_view inMissionId) const { return _missionId == inMissionId; }

    // The clips call these.
    void OnCompleteBegan();
    void OnCompleteEnded() {}

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<Animator> _animator;
    Ref<Image> _icon;
    Ref<Label> _textDesc;
    Callback<> _callback;
    std::string _missionId;
    float _duration = 0;
    bool _hasBegun = false, _ended = false;
};

/// A line that is drawn across the top of the screen, along which such panels slide in.
class NextMissionUI : public Component {
public:
    void BeginMissionPanel(const std::string& inMissionId, float inDuration);
    void EndMissionPanel(const std::string& inMissionId);
    bool CheckNextMissionShowing() const { return !_nextMissionPanelList.empty(); }
    void RemoveAllPanels();

    void Fields(FieldList& f) override;

private:
    void CheckFinished();

    /// Where the first panel rests, from the right edge, and how far each next one stays behind.
    float _rightEdgeSpaceX = 0, _panelSpaceX = 0;
    Ref<SceneObject> _line;
    /// Those that haven't ended.
    std::vector<Ref<NextMissionPanel>> _nextMissionPanelList;
};
