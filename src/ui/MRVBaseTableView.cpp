/*
 * Shows a long list with few cells by moving them from line to line. After each frame's scrolling,
 * UpdateCellStatus works out which lines are in view, gives the cells of the others to the pool
 * and has CreateCellList fill the lines that are new. ResetCell, from the derived class, puts the
 * item into the cell. Cells in the pool stay active until DoDisablePool, and keep their index so
 * that the same item can get its old cell back.
 */
#include "ui/MRVBaseTableView.h"
#include "ui/MRVScrollBarExtention.h"

// Fixes the anchors to the top of a vertical list or the left of a horizontal one and keeps them
// as they are across it. The pivot is in the middle because GetPosition gives the middle of a
// cell.
void MRVBaseTableViewCell::ResetAnchor()
{
    RectTransform& rect = rectTransfrom();
    const auto toFront = [&](Vec2 inAnchor) {
        return cellParent->IsVertical() ? Vec2{inAnchor.x, 1} : Vec2{0, inAnchor.y};
    };
    rect.SetAnchors(toFront(rect.AnchorMin()), toFront(rect.AnchorMax()));
    rect.SetPivot({0.5f, 0.5f});
}

void MRVBaseTableView::Fields(FieldList& f)
{
    f("cell", _templateCell)("count", _totalCellCount)("cells_per_line", _cellCountPerLine);
    f("space", _cellSpace)("front_border", _frontBorder)("back_border", _backBorder);
    f("front_gradation", _frontGradation)("back_gradation", _backGradation)("bar", _scrollBar);
}

void MRVBaseTableView::OnCreate()
{
    View().SetVertical(_axis == VERTICAL);
    View().SetHorizontal(_axis == HORIZONTAL);
    for (const auto& gradation : {_frontGradation, _backGradation})
        if (gradation)
            gradation->SetTakesHits(false);
    // LineCount and LineOf divide by this, so it has to be at least 1 before the count is set.
    _cellCountPerLine = std::max(_cellCountPerLine, 1);
    SetTotalCellCount(_totalCellCount);
    // For the first line the centre usually lies before the start of the content, and LocateCell
    // clamps it to 0.
    LocateCell(0, ERangeAnchor::CENTER);
}

// After the scroll view has glided on.
void MRVBaseTableView::OnLateUpdate()
{
    UpdateCellStatus();
    const Vec2 position = Content().AnchoredPosition();
    if (std::exchange(_contentPosition, position) != position && _scrollBar)
        _scrollBar->Show();
    // Only now, so that a cell that was given back and taken again in one frame stays awake.
    DoDisablePool();
    UpdateGradations();
}

// ---- Items

void MRVBaseTableView::SetTotalCellCount(int inCount)
{
    _totalCellCount = std::max(inCount, 0);
    ResetContentSize();
}

void MRVBaseTableView::SetCellCountInBlock(int inCount)
{
    _cellCountPerLine = std::max(inCount, 1);
    ResetContentSize();
}

void MRVBaseTableView::Refresh()
{
    // The list is emptied first, so that UpdateCellStatus finds no line filled and fills all that
    // are in view again.
    for (const auto& cell : std::exchange(_enabledCells, {}))
        PushToPool(cell);
    ResetContentSize();
    UpdateCellStatus();
    for (const auto& cell : _enabledCells)
        cell->OnReload();
    // Puts cells that were not taken again to sleep now rather than in the next late update.
    OnLateUpdate();
}

// ---- Where things lie

float MRVBaseTableView::currentContentLocation() const
{
    const Vec2 position = Content().AnchoredPosition();
    // Content moves up or to the left as the list is scrolled, so x is turned round: -300 means
    // 300 scrolled.
    return _axis == VERTICAL ? position.y : -position.x;
}

void MRVBaseTableView::ResetContentSize()
{
    if (!_templateCell)
        return;
    // There is no gap after the last line: 10 items at 3 a line make 4 lines, and with cells of
    // 100 and gaps of 10 they take 430.
    const float lines = LineCount() * LineStep() - spaceBetweenLines();
    const float length = std::max(viewSize(), _frontBorder + lines + _backBorder);
    const Vec2 size = Content().Size();
    Content().SetSize(_axis == VERTICAL ? Vec2{size.x, length} : Vec2{length, size.y});
}

Vec2 MRVBaseTableView::GetPosition(int inLine, int inPlace) const
{
    // Across the list, places are counted from the middle: three cells of 100 with gaps of 10 lie
    // at -110, 0 and 110.
    const float along = _frontBorder + inLine * LineStep() + currentCellsize() / 2;
    const float across =
        (inPlace - (_cellCountPerLine - 1) / 2.0f) * (Across(CellSize()) + spaceBetweenCells());
    return _axis == VERTICAL ? Vec2{across, -along} : Vec2{along, across};
}

void MRVBaseTableView::LocateCell(int inLine, ERangeAnchor inAnchor, float inSeconds, Callback<> inCallback)
{
    // Ends an earlier scroll, its callback included, before inertia is switched off for this one;
    // otherwise its end could switch inertia on in the middle of the new scroll.
    _scrolling.Complete();
    const float size = currentCellsize(), front = _frontBorder + inLine * LineStep();
    const float targets[] = {front - _frontBorder, front + size / 2 - viewSize() / 2,
                             front + size + _backBorder - viewSize()};
    const float target = std::clamp(targets[int(inAnchor)], 0.0f, std::max(contentSize() - viewSize(), 0.0f));
    const Vec2 place = _axis == VERTICAL ? Vec2{Tween::KEEP, target} : Vec2{-target, Tween::KEEP};
    View().SetInertia(false);
    _scrolling = Tween::AnchoredMove(Content(), place, inSeconds).OnComplete(this, [=, this] {
        View().SetInertia(true);
        inCallback();
    });
    // Without a duration the content is in place before this returns, and need not wait for a
    // frame.
    if (inSeconds <= 0)
        _scrolling.Complete();
}

// ---- Cells

// Only the lines of which something is seen have cells.
void MRVBaseTableView::UpdateCellStatus()
{
    if (!_templateCell || LineStep() <= 0)
        return;
    const float size = currentCellsize(), from = currentContentLocation() - _frontBorder;
    const int first = std::max(int(std::floor((from - size) / LineStep())) + 1, 0);
    const int end = std::min(int(std::ceil((from + viewSize()) / LineStep())), LineCount());
    const auto isOut = [&](int inLine) { return inLine < first || inLine >= end; };
    // Comes before new lines are made, so that they can use the cells set free here.
    std::erase_if(_enabledCells, [&](const auto& inCell) {
        if (isOut(LineOf(*inCell)))
            PushToPool(inCell);
        return isOut(LineOf(*inCell));
    });
    for (int line = first; line < end; ++line)
        if (std::none_of(_enabledCells.begin(), _enabledCells.end(),
                         [&](const auto& inCell) { return LineOf(*inCell) == line; }))
            CreateCellList(line);
}

void MRVBaseTableView::CreateCellList(int inLine)
{
    const int start = inLine * _cellCountPerLine;
    // The last line may be short, so the total count ends it too.
    for (int index = start; index < std::min(start + _cellCountPerLine, _totalCellCount); ++index) {
        auto cell = PopFromPool(index);
        const bool isNew = !cell;
        if (isNew)
            cell = _templateCell->sceneObject()
                       .Copy(&Content().sceneObject())
                       .GetComponent<MRVBaseTableViewCell>();
        cell->sceneObject().SetActive(true);
        cell->cellIndex = index;
        // Has to be set before ResetAnchor, which asks the list for its direction.
        cell->cellParent = this;
        if (isNew) {
            cell->ResetAnchor();
            cell->Initialze();
        }
        cell->rectTransfrom().SetAnchoredPosition(GetPosition(inLine, index - start));
        _enabledCells.push_back(cell);
        // Comes last, because ResetCell relies on the index and finds the cell active and in its
        // place.
        ResetCell(inLine, index - start, *cell);
    }
}

void MRVBaseTableView::PushToPool(Ref<MRVBaseTableViewCell> inCell)
{
    inCell->OnRecycle();
    // Holes are filled first, so the pool grows only when more cells are free at once than before.
    const auto hole = std::find(_cellPool.begin(), _cellPool.end(), nullptr);
    if (hole == _cellPool.end())
        _cellPool.push_back(inCell);
    else
        *hole = inCell;
}

// The one that showed this item last, or else any.
Ref<MRVBaseTableViewCell> MRVBaseTableView::PopFromPool(int inIndex)
{
    auto found = std::find_if(_cellPool.begin(), _cellPool.end(),
                              [=](const auto& inCell) { return inCell && inCell->cellIndex == inIndex; });
    if (found == _cellPool.end())
        found =
            std::find_if(_cellPool.begin(), _cellPool.end(), [](const auto& inCell) { return bool(inCell); });
    return found == _cellPool.end() ? nullptr : std::exchange(*found, nullptr);
}

void MRVBaseTableView::DoDisablePool()
{
    for (const auto& cell : _cellPool)
        if (cell)
            cell->sceneObject().SetActive(false);
}

void MRVBaseTableView::UpdateGradations()
{
    // Alpha follows how much is hidden on that side: 5 scrolled in a vertical list gives 5 / 20 =
    // 0.25, and at either end the gradation there is gone.
    const float ramp = _axis == VERTICAL ? 20 : 50;
    const auto fade = [=](const Ref<Image>& inImage, float inHidden) {
        if (inImage)
            inImage->SetAlpha(std::clamp(inHidden, 0.0f, ramp) / ramp);
    };
    fade(_frontGradation, currentContentLocation());
    fade(_backGradation, contentSize() - viewSize() - currentContentLocation());
}
