#pragma once
#include "engine/interface/Image.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class MRVBaseTableView;
class MRVScrollBarExtention;

/// One cell of a list. It shows one item after the other as the list is scrolled.
class MRVBaseTableViewCell : public MRVBehaviour {
public:
    /// The item it shows, or has shown last.
    int cellIndex = 0;
    Ref<MRVBaseTableView> cellParent;

    RectTransform& rectTransfrom() const { return sceneObject().rectTransform(); }
    /// With its own scale.
    Vec2 Size() const { return rectTransfrom().Size() * rectTransfrom().LocalScale().XY(); }
    float width() const { return Size().x; }
    float height() const { return Size().y; }

    /// The whole list was filled anew.
    virtual void OnReload() {}
    /// It no longer shows its item.
    virtual void OnRecycle() {}

protected:
    /// Once, when the list has made the cell and before it shows its first item. The first hangs it on the
    /// front edge of the content.
    virtual void ResetAnchor();
    virtual void Initialze() {}
    friend class MRVBaseTableView;
};

/// Where a line comes to stand when the list is scrolled to it.
enum class ERangeAnchor { FRONT, CENTER, BACK };

/// A list of any length that has no more cells than are seen. It stands on the object of a scroll view
/// ("Prefabs/Widgets/List"), counts its items in lines of equal cells, and is told what to show:
///
///     class SkinList : public MRVVerticalTableView {
///         void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override
///         {
///             static_cast<SkinCell&>(inCell).Show(_skins[inCell.cellIndex]);
///         }
///     };
///     …
///     list->SetTotalCellCount(int(skins.size()));
///     list->Refresh();
class MRVBaseTableView : public Component {
public:
    void SetTotalCellCount(int inCount);
    /// The lines change with the next count or refresh.
    void SetCellCountInBlock(int inCount);
    int cellCountPerLine() const { return _cellCountPerLine; }
    /// After the items have changed: fills all cells anew.
    virtual void Refresh();

    /// Scrolls to a line, in so many seconds or at once, and calls back when it is there.
    virtual void LocateCell(int inLine, ERangeAnchor inAnchor, float inSeconds = 0,
                            Callback<> inCallback = {});
    /// The middle of a cell on the content.
    virtual Vec2 GetPosition(int inLine, int inPlace) const;
    bool IsVertical() const { return _axis == VERTICAL; }

    // ---- How cells are used again; the list does it by itself in every frame.

    void UpdateCellStatus();
    void PushToPool(Ref<MRVBaseTableViewCell> inCell);
    Ref<MRVBaseTableViewCell> PopFromPool(int inIndex);
    void DoDisablePool();

    void Fields(FieldList& f) override;

protected:
    enum EAxis { HORIZONTAL, VERTICAL };
    explicit MRVBaseTableView(EAxis inAxis) : _axis(inAxis) {}

    /// Fills a cell with the item `inCell.cellIndex`, which is at that place in that line.
    virtual void ResetCell(int /*inLine*/, int /*inPlace*/, MRVBaseTableViewCell& /*inCell*/) {}

    // ---- For lists that are laid out otherwise. Sizes are those along the way of scrolling.

    /// How far it has been scrolled.
    virtual float currentContentLocation() const;
    virtual float spaceBetweenCells() const { return Across(_cellSpace); }
    virtual float spaceBetweenLines() const { return Along(_cellSpace); }
    virtual float currentCellsize() const { return Along(CellSize()); }
    virtual float contentSize() const { return Along(Content().Size()); }
    virtual float viewSize() const { return Along(sceneObject().rectTransform().Size()); }
    virtual void ResetContentSize();
    virtual void CreateCellList(int inLine);
    virtual void UpdateGradations();

    ScrollView& View() const { return *GetComponent<ScrollView>(); }
    RectTransform& Content() const { return View().Content(); }

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    /// The part of a size that lies along the way of scrolling, and that across it.
    float Along(Vec2 inSize) const { return _axis == VERTICAL ? inSize.y : inSize.x; }
    float Across(Vec2 inSize) const { return _axis == VERTICAL ? inSize.x : inSize.y; }
    Vec2 CellSize() const { return _templateCell ? _templateCell->Size() : Vec2(); }
    /// From the front of one line to that of the next.
    float LineStep() const { return currentCellsize() + spaceBetweenLines(); }
    int LineCount() const { return (_totalCellCount + _cellCountPerLine - 1) / _cellCountPerLine; }
    int LineOf(const MRVBaseTableViewCell& inCell) const { return inCell.cellIndex / _cellCountPerLine; }

    const EAxis _axis;
    Ref<MRVBaseTableViewCell> _templateCell;
    int _totalCellCount = 0, _cellCountPerLine = 1;
    /// Between neighbours.
    Vec2 _cellSpace;
    /// Before the first and after the last line.
    float _frontBorder = 0, _backBorder = 0;
    /// They fade in where the list goes on.
    Ref<Image> _frontGradation, _backGradation;
    Ref<MRVScrollBarExtention> _scrollBar;

    std::vector<Ref<MRVBaseTableViewCell>> _enabledCells;
    /// Free cells, with holes where one was taken.
    std::vector<Ref<MRVBaseTableViewCell>> _cellPool;
    Vec2 _contentPosition;
    Tween _scrolling;
};

/// Lines one below the other.
class MRVVerticalTableView : public MRVBaseTableView {
protected:
    MRVVerticalTableView() : MRVBaseTableView(VERTICAL) {}
};
using MRVVerticalTableViewCell = MRVBaseTableViewCell;

/// Lines side by side, from left to right.
class MRVHorizontalTableView : public MRVBaseTableView {
protected:
    MRVHorizontalTableView() : MRVBaseTableView(HORIZONTAL) {}
};
using MRVHorizontalTableViewCell = MRVBaseTableViewCell;
