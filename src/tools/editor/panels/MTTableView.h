#pragma once
#include "ui/MRVBaseTableView.h"

/// A list of the editor's panels: its cells have a `Show` that takes a row.
template <class Row, class Cell> class MTTableView : public MRVVerticalTableView {
protected:
    /// After the rows have changed. A list that has become shorter comes back into sight.
    void Redraw()
    {
        SetTotalCellCount(int(_dataList.size()));
        if (currentContentLocation() > contentSize() - viewSize())
            LocateCell(int(_dataList.size()), ERangeAnchor::BACK);
        Refresh();
    }

    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override
    {
        static_cast<Cell&>(inCell).Show(_dataList.at(inCell.cellIndex));
    }

    std::vector<Row> _dataList;
};

/// A sprite of the board, as large as fits a square.
void ShowFitted(Image& outImage, std::string_view inSprite, float inSide);
