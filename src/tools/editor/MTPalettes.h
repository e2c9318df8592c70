#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/presentation/background/EdgeTileMaker.h"

class Label;

/// A tab of things to put on the board. `MTSwatches` are its buttons.
class MTPalette : public MRVBehaviour {
public:
    int SelectedType = 0;
    /// What the buttons that call this method have chosen; none when a click wouldn't use it.
    virtual std::optional<int> ChosenBy(std::string_view /*inMethod*/) const { return SelectedType; }

    void Fields(FieldList& f) override { f("selected", SelectedType); }

protected:
    void Select(int inType, std::string_view inLogged = "Selected Type : ");
};

class MTBoardLayer : public MTPalette {
public:
    /// -1 while ground is painted.
    int SelectedFloatingType = -1, SelectedTileDecoType = -1;

    void OnBoardObjectClicked(int inType);
    void OnFloatingObjectClicked(int inType);
    void OnTileDecoTypeClicked(int inType);

    std::optional<int> ChosenBy(std::string_view inMethod) const override;
    void Methods(MethodList& m) override;
};

/// Stands below the board's tab: the sizes of the creatures that are placed by hand.
class MTHiddenBoardObjectLayer : public MTPalette {
public:
    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {float(_width), float(_height)}; }

    void OnTouchVeskoButton(int inButton);
    void OnTouchWidthButton(int inType) { Switch(inType, _activeWidthScroll, *_txtButtonWidth); }
    void OnTouchHeightButton(int inType) { Switch(inType, _activeHeightScroll, *_txtButtonHeight); }
    /// Lets what is hidden shine through the ground, or no longer.
    void OnShowButtonClicked();
    void OpenAutoSettingPanel(int inType);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnShow() override;

private:
    void Switch(int inType, bool& ioIsOn, Label& outCaption);

    std::vector<Ref<Label>> _buttonTexts;
    Ref<Label> _txtButtonWidth, _txtButtonHeight, _btnShowText;
    bool _activeWidthScroll = false, _activeHeightScroll = false;
    int _width = 2, _height = 1;
};

class MTBlockLayer : public MTPalette {
public:
    void OnBlockObjectClicked(int inType) { Select(inType, "Selected Block : "); }
    void Methods(MethodList& m) override;

protected:
    void OnShow() override;
};

class MTObstacleLayer : public MTPalette {
public:
    void OnObjectClicked(int inType) { Select(inType, "Selected Obstacle : "); }
    void Methods(MethodList& m) override;
};

class MTGravityLayer : public MTPalette {
public:
    /// -1 lets blocks fall down everywhere.
    void OnDirectionClicked(int inType);
    void Methods(MethodList& m) override;
};

class MTTriggerLayer : public MTPalette {
public:
    void OnTriggerObjectClicked(int inType) { Select(inType); }
    void Methods(MethodList& m) override;
};

class MTEtcLayer : public MTPalette {
public:
    void OnDecorationObjectClicked(int inType) { Select(inType); }
    /// Writes the compressed twin of a lesson's file.
    void OnTutoConverterClicked();
    void OnRobotCleanerClicked();
    void Methods(MethodList& m) override;
};

/// Shows the turf around the board, as it lies in play.
class MTTileDecoLayer : public MRVBehaviour {
public:
    void OnShowButtonClicked();
    void ShowEdgeTiles();
    void HideEdgeTiles();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<Label> _buttonText;
    EdgeTileMaker _edgeTileMaker;
};
