#include "../Scrolling.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "ui/MRVBaseTableView.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {
class BenchRow : public MRVBaseTableViewCell {};
class BenchList : public MRVVerticalTableView {
    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override
    {
        if (const auto label = inCell.GetComponent<Label>())
            label->SetText(std::to_string(inCell.cellIndex));
    }
};
COMPONENT(BenchRow);
COMPONENT(BenchList);

constexpr std::string_view LIST = R"(<object name="list" size="400,400">
    <ScrollView/>
    <BenchList count="10000" space="0,8" bar="none" front_gradation="none" back_gradation="none"/>
    <object name="Viewport" anchors="0,0,1,1" size="0,0">
        <Mask/>
        <object name="Content" anchors="0,1,1,1" pivot="0.5,1" size="0,400"/>
    </object>
    <object name="cell" active="false" size="400,80"><Image/><BenchRow/>{0}<object size="60,60"><Image/></object></object>
</object>)";

/// 10,000 rows go by, a third of a row in each frame.
void Scroll(benchmark::State& state, std::string_view inInRow)
{
    Clock::FixDelta(1 / 60.0f);
    Screen::Open({.window = Screen::Options::NONE});
    const std::string folder = (std::filesystem::temp_directory_path() / "puzzle-game-bench").string();
    Disk::Write(folder + "/List.xml", Text::Format(LIST, inInRow));
    Package::SetFolder(folder);
    Template::UnloadAll();
    SceneObject& top = SceneObject::Create("Top");
    SceneObject::Create("Camera", top).AddComponent<Camera>();
    SceneObject& canvas = SceneObject::CreateRect("Canvas", top);
    canvas.AddComponent<Canvas>();
    const auto list = Template::Instantiate("List", canvas);
    RectTransform& content = list->GetComponent<ScrollView>()->Content();
    MeasureScrolling(state, content, 870'000);
    state.counters["cells"] = double(content.sceneObject().ChildCount());
    top.DestroyNow();
    Package::SetFolder("");
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(Scroll, pictures, "")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Scroll, texts, "<Label/>")->Unit(benchmark::kMicrosecond);
} // namespace
