#include "tools/picker/FileBrowser.h"
#include "../engine/draw/TestPicture.h"
#include "engine/Scenes.h"
#include "engine/files/Disk.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"

namespace {
class FilePicker : public TestPicture {
protected:
    FilePicker()
    {
        Screen::SetSize(1136, 640);
        for (const char* name : {"10.txt", "2.txt", "Bees.txt", "apples.txt", ".hidden", "old/1.txt"})
            Disk::Write(FOLDER + "/" + name, "");
        FileBrowser::Pick("Load", "Select",
                          {&object, [this](const std::string& inPath) { picked = inPath; }});
        browser = Scenes::FindObject("FileBrowser")->GetComponent<FileBrowser>();
        browser->SetDirectory(FOLDER);
    }
    ~FilePicker() override { browser->sceneObject().DestroyNow(); }

    /// False when no row reads so.
    bool Click(std::string_view inText) const
    {
        FrameLoop::Steps(2);
        for (const auto& label : browser->sceneObject().GetComponentsBelow<Label>())
            if (const auto button = label->sceneObject().GetComponentAbove<Button>();
                button && button->IsActiveAndEnabled() && label->GetText() == inText)
                return button->Click(), true;
        return false;
    }

    const std::string FOLDER = Disk::DataFolder() + "/picked";
    Ref<FileBrowser> browser;
    std::string picked = "nothing";
};
} // namespace

TEST_F(FilePicker, ListsFilesAsPeopleCountAndLeadsIntoFolders)
{
    std::vector<std::string> names;
    for (const auto& file : browser->Files())
        names.push_back(file.name);
    EXPECT_EQ(names, (std::vector<std::string>{"2.txt", "10.txt", "apples.txt", "Bees.txt"}));
    EXPECT_TRUE(Click("10.txt"));
    FrameLoop::Steps(2);
    Save("file-picker");

    EXPECT_TRUE(Click("old") && Click("1.txt") && Click("Select"));
    EXPECT_TRUE(picked.ends_with("/picked/old/1.txt")) << picked;
    EXPECT_FALSE(browser->IsOpen());
}

TEST_F(FilePicker, SearchesItsOwnFolderAndCancelsWithoutAWord)
{
    browser->sceneObject().FindAnywhere("search")->GetComponent<InputField>()->SetText("1");
    EXPECT_TRUE(Click("10.txt"));
    EXPECT_FALSE(Click("2.txt") || Click("1.txt"));
    EXPECT_TRUE(Click("Cancel"));
    EXPECT_EQ(picked, "nothing");
    EXPECT_FALSE(browser->IsOpen());
}
