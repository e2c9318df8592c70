#pragma once
#include "tools/picker/FileBrowser.h"

/// The editor's way to level files: the picker, and the neighbours of the file that was chosen last. It
/// passes over the compressed twins.
class FileBrowserHandler : public MRVBehaviour {
public:
    /// Gets the full path.
    using OnSelected = Callback<const std::string&>;

    void Show(OnSelected inOnSelected);
    bool IsShowing() const { return Browser().IsOpen(); }

    // All in the picker's present folder; "" for none.
    std::string GetPreviousFilePath() { return StepBy(-1); }
    std::string GetNextFilePath() { return StepBy(1); }
    std::string HasFileInCurrentDirectory(std::string_view inName) const;

    static std::string GetfileName(const std::string& inPath)
    {
        return inPath.substr(inPath.find_last_of("/\\") + 1);
    }

private:
    FileBrowser& Browser() const { return *GetComponent<FileBrowser>(); }
    void OnFinished(const std::string& inPath);
    std::string StepBy(int inStep);

    std::string _selectedFileName;
    OnSelected _onSelected;
};
