#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;
class InGamePassiveItemHandler;
class Label;

/// What a popup shows from which a stage begins: its number, its goals, and the items to take along.
class StageEntryPanel : public MRVBehaviour {
public:
    /// Of the loaded stage. onBuy: to the shop, with the item.
    void Show(int inStage, std::string_view inStartText, Callback<int> onBuy);
    /// The friend beside it greets the player.
    void PlayEntrance(Callback<> onEnd = {});
    Ref<InGamePassiveItemHandler> ItemHandler() const;
    Ref<Button> StartButton() const { return _btnStart; }

    void Fields(FieldList& f) override;

private:
    Ref<Label> _txtTitle, _txtStart, _txtGoals, _txtItems;
    Ref<Button> _btnStart;
    Ref<SceneObject> _missionBlockContainer;
    Ref<Figure> _side;
};
