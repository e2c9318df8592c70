/*
 * Walks through folders, narrows the entries by a search text and hands the chosen path to a
 * callback. Pick keeps one window and calls Open, which goes on to SetDirectory. A change of
 * folder, a typed search and the first click on a file end in Refresh, which reads the folder
 * again and fills _shown. The list draws its rows from _shown by index, and a click returns that
 * index to OnRowClicked.
 */
#include "tools/picker/FileBrowser.h"
#include "engine/Template.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "ui/MRVBaseTableView.h"
#include <cstring>
#include <filesystem>

namespace fs = std::filesystem;

class FileBrowserRow : public MRVVerticalTableViewCell {
public:
    void Show(const FileBrowser::Entry& inEntry, bool inIsChosen)
    {
        _name->SetText(inEntry.name);
        _icon->SetSprite(inEntry.isFolder ? _folder : _file);
        _chosen->SetActive(inIsChosen);
    }
    void Fields(FieldList& f) override
    {
        f("name", _name)("icon", _icon)("chosen", _chosen)("file", _file)("folder", _folder);
    }

private:
    Ref<Label> _name;
    Ref<Image> _icon;
    Ref<SceneObject> _chosen;
    Asset<Sprite> _file, _folder;
};

// Has to sit below a FileBrowser in the scene, since Browser() dereferences what it finds above.
class FileBrowserList : public MRVVerticalTableView, public ButtonListener {
    FileBrowser& Browser() const { return *sceneObject().GetComponentAbove<FileBrowser>(); }

    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override
    {
        const FileBrowser::Entry& entry = Browser()._shown.at(inCell.cellIndex);
        // Compares paths and not row numbers, so the mark stays with its file when a search moves
        // the rows.
        static_cast<FileBrowserRow&>(inCell).Show(entry, entry.path == Browser()._chosen);
    }
    void OnButtonEvent(Ref<Button> inRow) override
    {
        Browser().OnRowClicked(inRow->GetComponent<FileBrowserRow>()->cellIndex);
    }
};

COMPONENT(FileBrowser);
COMPONENT(FileBrowserList);
COMPONENT(FileBrowserRow);

void FileBrowser::Pick(std::string_view inTitle, std::string_view inConfirm,
                       Callback<const std::string&> inOnPicked)
{
    static Ref<FileBrowser> browser;
    if (!browser)
        browser = Template::Instantiate("Prefabs/Tools/FileBrowser")->GetComponent<FileBrowser>();
    // The window closes before inOnPicked runs, which may load another scene. An empty path stands
    // for a cancel and goes no further.
    browser->Open(inTitle, inConfirm, {browser.Get(), [inOnPicked](const std::string& inPath) {
                                           browser->Close();
                                           if (!inPath.empty())
                                               inOnPicked(inPath);
                                       }});
}

void FileBrowser::Fields(FieldList& f)
{
    f("window", _window)("nothing", _nothing)("title", _title)("chosen_name", _chosenName);
    f("path", _path)("search", _search)("confirm", _confirm)("list", _list);
}

void FileBrowser::Methods(MethodList& m)
{
    m("OnParentClicked", &FileBrowser::OnParentClicked)("SetDirectory", &FileBrowser::SetDirectory);
    m("OnConfirmClicked", &FileBrowser::OnConfirmClicked)("OnCancelClicked", &FileBrowser::OnCancelClicked);
}

void FileBrowser::OnCreate()
{
    std::error_code error;
    // With an error code this doesn't throw; a failure leaves _directory empty.
    _directory = fs::current_path(error).string();
    _path->Ended.Add(this, [this](std::string inPath) {
        // SetDirectory drops the choice and the search, so leaving the field unchanged must not
        // call it.
        if (inPath != _directory)
            SetDirectory(inPath);
    });
    _search->Changed.Add(this, [this](const std::string&) { Refresh(); });
}

void FileBrowser::Open(std::string_view inTitle, std::string_view inConfirm,
                       Callback<const std::string&> inOnFinished)
{
    _onFinished = std::move(inOnFinished);
    _title->SetText(inTitle);
    _confirm->sceneObject().GetComponentBelow<Label>()->SetText(inConfirm);
    // Must come before SetDirectory, which fills the list only while the window is open.
    _window->SetActive(true);
    SetDirectory(_directory);
}

void FileBrowser::SetDirectory(const std::string& inPath)
{
    std::error_code error;
    // canonical resolves links and "..", and counts a relative path from the process's working
    // directory. For a missing folder it gives an empty path, which is no directory, so _directory
    // stays. The choice and the search are cleared even then, and the path field goes back to the
    // current folder.
    if (const fs::path folder = fs::canonical(inPath, error); fs::is_directory(folder, error))
        _directory = folder.string();
    _chosen.clear();
    _path->SetTextSilently(_directory);
    _search->SetTextSilently("");
    if (IsOpen()) {
        Refresh();
        _list->LocateCell(0, ERangeAnchor::FRONT);
    }
}

std::vector<FileBrowser::Entry> FileBrowser::Files() const
{
    std::vector<Entry> files = Entries();
    std::erase_if(files, [](const Entry& inEntry) { return inEntry.isFolder; });
    return files;
}

std::vector<FileBrowser::Entry> FileBrowser::Entries() const
{
    std::vector<Entry> entries;
    std::error_code error, ofEntry;
    // An error while opening or advancing turns the iterator into the end, so an unreadable folder
    // gives an empty list instead of an exception.
    for (fs::directory_iterator each(_directory, error), end; each != end; each.increment(error)) {
        const std::string name = each->path().filename().string();
        const bool isFolder = each->is_directory(ofEntry);
        // Both tests follow links, so a link to a folder counts as a folder. Devices and sockets
        // are left out.
        if (!name.starts_with('.') && (isFolder || each->is_regular_file(ofEntry)))
            entries.push_back({name, each->path().string(), isFolder});
    }
    std::ranges::sort(entries, [](const Entry& inA, const Entry& inB) {
        if (inA.isFolder != inB.isFolder)
            return inA.isFolder;
        // strverscmp compares runs of digits as numbers. Names that differ only in case come out
        // equal here, and the plain comparison then puts "Map" before "map", which keeps the order
        // fixed.
        const int order = strverscmp(Text::ToLower(inA.name).c_str(), Text::ToLower(inB.name).c_str());
        return order != 0 ? order < 0 : inA.name < inB.name;
    });
    return entries;
}

void FileBrowser::Refresh()
{
    // An empty search is found in any name, so nothing is removed.
    const std::string sought = Text::ToLower(_search->GetText());
    _shown = Entries();
    std::erase_if(_shown, [&](const Entry& inEntry) {
        return Text::ToLower(inEntry.name).find(sought) == std::string::npos;
    });
    _list->SetTotalCellCount(int(_shown.size()));
    _list->Refresh();
    _nothing->SetActive(_shown.empty());
    _chosenName->SetText(fs::path(_chosen).filename().string());
    // The choice outlives a search that hides its row, so it can still be confirmed.
    _confirm->SetInteractable(!_chosen.empty());
}

// A second click on the chosen file takes it.
void FileBrowser::OnRowClicked(int inRow)
{
    // A copy, because SetDirectory and Refresh refill _shown and a reference into it would dangle.
    const Entry entry = _shown.at(inRow);
    if (entry.isFolder)
        return SetDirectory(entry.path);
    if (entry.path == _chosen)
        return OnConfirmClicked();
    _chosen = entry.path;
    Refresh();
}

void FileBrowser::OnParentClicked()
{
    // The parent of "/" is "/" itself, so at the root the folder stays the same.
    SetDirectory(fs::path(_directory).parent_path().string());
}
