#pragma once
#include "base/DateTime.h"
#include "server/data/rows/Mission.h"
#include "worldmap/bubbles/BaseBubbleUI.h"

class Label;
class WorldObject;

/// A friend's face over a structure.
class CharacterInteractionbubbleUI : public BaseBubbleUI {
public:
    /// It stays until it is closed.
    void Show(Callback<> inCallback, const std::string& inCharacterId, const std::string& inWorldObjectId);
    void SetBubble(const std::string& inCharacterId) { SetPicture(*_characterBubble, inCharacterId); }
    void Fields(FieldList& f) override;

protected:
    void Updater() override;

private:
    Ref<Image> _characterBubble;
    Ref<WorldObject> _worldObject;
};

/// Over the structure of a mission that takes time: a clock and the price of not waiting, then a tick.
class WorldObjectBubbleUI : public BaseBubbleUI {
public:
    /// It stays until it is closed.
    void Show(Callback<> inCallback, const ServerStatics::Mission& inMission);
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnShow() override;
    void Updater() override;

private:
    Routine UpdateIcon();
    void OnClick();

    Ref<SceneObject> _timerBG, _checkBG, _neddle;
    Ref<Image> _timerInnerBG;
    Ref<Label> _textTime, _textCoin;

    std::optional<ServerStatics::Mission> _mission;
    DateTime _completeTime;
    Ref<WorldObject> _worldObject;
};
