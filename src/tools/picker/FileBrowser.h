#pragma once
#include "base/Event.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Button;
class FileBrowserList;
class InputField;
class Label;

/// A window in which one walks through the folders of this machine and chooses a file. It starts in the
/// working directory, and keeps its folder from one opening to the next.
///
///     FileBrowser::Pick("Load", "Select", {this, &TiledValidation::Validate});
class FileBrowser : public MRVBehaviour {
public:
    /// Opens the scene's own picker, which is made when it is first needed. A cancel calls nobody.
    static void Pick(std::string_view inTitle, std::string_view inConfirm,
                     Callback<const std::string&> inOnPicked);

    /// The callback gets the file's full path, or an empty one after a cancel. It closes the window, if it
    /// likes what it got.
    void Open(std::string_view inTitle, std::string_view inConfirm,
              Callback<const std::string&> inOnFinished);
    void Close() { _window->SetActive(false); }
    bool IsOpen() const { return _window->IsActiveSelf(); }

    const std::string& CurrentDirectory() const { return _directory; }
    /// Stays where it is when there is no such folder.
    void SetDirectory(const std::string& inPath);

    struct Entry {
        std::string name, path;
        bool isFolder;
    };
    /// The files that the current folder holds now, in the order in which they are shown: "2" before "10".
    std::vector<Entry> Files() const;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    friend class FileBrowserList;
    /// Folders first. What is hidden or can't be read is left out.
    std::vector<Entry> Entries() const;
    void Refresh();
    void OnRowClicked(int inRow);
    void OnParentClicked();
    void OnConfirmClicked() { _onFinished(std::string(_chosen)); }
    void OnCancelClicked() { _onFinished(std::string()); }

    Ref<SceneObject> _window, _nothing;
    Ref<Label> _title, _chosenName;
    Ref<InputField> _path, _search;
    Ref<Button> _confirm;
    Ref<FileBrowserList> _list;

    std::string _directory, _chosen;
    /// What the search leaves of the entries.
    std::vector<Entry> _shown;
    Callback<const std::string&> _onFinished;
};
