#include "../engine/TestPackage.h"
#include "../engine/interface/TestCanvas.h"
#include "engine/Template.h"
#include "ui/MRVBaseTableView.h"

namespace {
class TestCell : public MRVBaseTableViewCell {};

class DownList : public MRVVerticalTableView {
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override
    {
        EXPECT_EQ(inCell.cellIndex, inLine * cellCountPerLine() + inPlace);
    }
};
class AcrossList : public MRVHorizontalTableView {};
COMPONENT(TestCell);
COMPONENT(DownList);
COMPONENT(AcrossList);

/// A view of 200 x 200 onto cells of 50 x 40 with 10 between them, after 20 of empty space.
class TableViewTest : public TestCanvas {
protected:
    ~TableViewTest() override { Template::UnloadAll(); }

    MRVBaseTableView& Make(std::string_view inKind, int inCount, int inPerLine = 1,
                           std::string_view inMore = "")
    {
        Template::UnloadAll();
        package.Write("List.xml", Text::Format(R"(<object name="list" size="200,200">
            <ScrollView/>
            <{0} count="{1}" cells_per_line="{2}" space="10,10" front_border="20" bar="none" {3}/>
            <object name="Viewport" size="200,200">
                <object name="Content" anchors="0,1" pivot="0,1" at="0,30" size="200,200"/>
            </object>
            <object name="cell" active="false" size="50,40"><TestCell/></object>
            <object name="front_gradation" size="0,0"><Image/></object>
            <object name="back_gradation" size="0,0"><Image/></object>
        </object>)",
                                               inKind, inCount, inPerLine, inMore));
        list = Template::Instantiate("List", &canvas.sceneObject());
        content = list->Find("Viewport/Content");
        FrameLoop::Step();
        return *list->GetComponent<MRVBaseTableView>();
    }
    void ScrollTo(Vec2 inPlace)
    {
        content->rectTransform().SetAnchoredPosition(inPlace);
        FrameLoop::Step();
    }
    /// The items that are seen.
    std::string Items() const
    {
        std::vector<std::string> items;
        for (const auto& cell : content->GetComponentsBelow<TestCell>())
            if (cell->sceneObject().IsActive())
                items.push_back(std::to_string(cell->cellIndex));
        std::sort(items.begin(), items.end());
        return Text::Join(items, " ");
    }
    float Fade(std::string_view inName) const { return list->Find(inName)->GetComponent<Image>()->Alpha(); }

    TestPackage package;
    Ref<SceneObject> list, content;
};
} // namespace

TEST_F(TableViewTest, ABadlyMadeListDoesNoHarmAndBeginsAtItsFront)
{
    Make("DownList", 100, 0);
    EXPECT_EQ(content->rectTransform().AnchoredPosition().y, 0);
    EXPECT_EQ(Items(), "0 1 2 3");

    MRVBaseTableView& bare = Make("DownList", -5, 1, R"(cell="none")");
    bare.SetTotalCellCount(100);
    bare.Refresh();
    bare.LocateCell(50, ERangeAnchor::BACK);
    EXPECT_EQ(content->rectTransform().Size().y, 200);
    EXPECT_EQ(Items(), "");
}

TEST_F(TableViewTest, OnlyLinesInSightHaveCells)
{
    // Lines begin at 20, 70, 120, 170, 220 …
    Make("DownList", 10, 3);
    EXPECT_EQ(Items(), "0 1 2 3 4 5 6 7 8 9") << "the last line is not full";
    Make("DownList", 9, 1);
    EXPECT_EQ(Items(), "0 1 2 3");
    ScrollTo({0, 20});
    EXPECT_EQ(Items(), "0 1 2 3") << "a line that begins where the view ends is not in sight";
    ScrollTo({0, 60});
    EXPECT_EQ(Items(), "1 2 3 4") << "nor is one that ends where it begins";
    EXPECT_EQ(content->rectTransform().Size().y, 20 + 9 * 50 - 10);
}

TEST_F(TableViewTest, ItemsComeBackInTheCellThatShowedThem)
{
    Make("DownList", 100);
    const auto cellOf = [&](int inItem) {
        for (const auto& cell : content->GetComponentsBelow<TestCell>())
            if (cell->sceneObject().IsActive() && cell->cellIndex == inItem)
                return cell;
        return Ref<TestCell>();
    };
    ScrollTo({0, 21}); // 0 to 4
    const auto first = cellOf(0);
    ScrollTo({0, 61}); // 1 to 4
    EXPECT_FALSE(first->sceneObject().IsActive());
    ScrollTo({0, 21});
    EXPECT_EQ(cellOf(0), first);
    for (int i = 0; i < 1000; ++i)
        ScrollTo({0, float(i * 7 % 4700)});
    EXPECT_EQ(content->ChildCount(), 5u);
}

TEST_F(TableViewTest, CellsStandAlongTheWayOfScrolling)
{
    auto& down = Make("DownList", 10, 3);
    EXPECT_EQ(down.GetPosition(1, 0), Vec2(-60, -90));
    EXPECT_EQ(down.GetPosition(1, 2), Vec2(60, -90));
    auto& across = Make("AcrossList", 10, 2);
    EXPECT_EQ(across.GetPosition(1, 0), Vec2(20 + 60 + 25, -25));
    ScrollTo({-100, 0});
    EXPECT_EQ(Items(), "2 3 4 5 6 7 8 9") << "lines of two from 80, 140, 200 and 260";
}

TEST_F(TableViewTest, IsScrolledToALine)
{
    auto& view = Make("DownList", 20); // 1010 long
    const auto locate = [&](int inLine, ERangeAnchor inAnchor) {
        view.LocateCell(inLine, inAnchor);
        return content->rectTransform().AnchoredPosition().y;
    };
    EXPECT_EQ(locate(0, ERangeAnchor::FRONT), 0);
    EXPECT_EQ(locate(5, ERangeAnchor::FRONT), 250);
    EXPECT_EQ(locate(5, ERangeAnchor::CENTER), 190);
    EXPECT_EQ(locate(5, ERangeAnchor::BACK), 110);
    EXPECT_EQ(locate(19, ERangeAnchor::FRONT), 810) << "the end of the list";

    int arrived = 0;
    const Callback<> count(&object, [&] { ++arrived; });
    view.LocateCell(0, ERangeAnchor::FRONT, 1, count);
    FrameLoop::Step();
    EXPECT_EQ(arrived, 0);
    view.LocateCell(10, ERangeAnchor::FRONT, 1, count);
    EXPECT_EQ(arrived, 1) << "the way before is over";
    FrameLoop::Steps(5);
    EXPECT_EQ(arrived, 2);
    EXPECT_EQ(content->rectTransform().AnchoredPosition().y, 500);
}

TEST_F(TableViewTest, ItsEndsFadeWhereItGoesOn)
{
    Make("DownList", 20);
    EXPECT_EQ(Fade("front_gradation"), 0);
    EXPECT_EQ(Fade("back_gradation"), 1);
    ScrollTo({0, 10});
    EXPECT_EQ(Fade("front_gradation"), 0.5f);
    ScrollTo({0, 805});
    EXPECT_EQ(Fade("back_gradation"), 0.25f);
    Make("DownList", 2);
    EXPECT_EQ(Fade("back_gradation"), 0) << "all is in sight";
}
