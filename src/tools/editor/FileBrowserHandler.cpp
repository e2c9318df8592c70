#include "tools/editor/FileBrowserHandler.h"
#include "puzzle/level/StageFileHandler.h"

COMPONENT(FileBrowserHandler);

static bool IsCompressed(const std::string& inName)
{
    return inName.find(StageFileHandler::POSTFIX_COMPRESSED) != std::string::npos;
}

void FileBrowserHandler::Show(OnSelected inOnSelected)
{
    if (IsShowing())
        return;
    _onSelected = std::move(inOnSelected);
    Browser().Open("Load", "Select", {this, &FileBrowserHandler::OnFinished});
}

void FileBrowserHandler::OnFinished(const std::string& inPath)
{
    if (inPath.empty())
        return Browser().Close();
    if (inPath.find(".txt") == std::string::npos)
        return;
    _selectedFileName = GetfileName(inPath);
    if (IsCompressed(_selectedFileName))
        return;
    _onSelected(inPath);
    Browser().Close();
}

std::string FileBrowserHandler::StepBy(int inStep)
{
    const auto files = Browser().Files();
    const auto present = std::ranges::find(files, _selectedFileName, &FileBrowser::Entry::name);
    if (present == files.end())
        return "";
    for (auto place = present - files.begin() + inStep; place >= 0 && place < std::ssize(files);
         place += inStep)
        if (!IsCompressed(files[place].name)) {
            _selectedFileName = files[place].name;
            return files[place].path;
        }
    return "";
}

std::string FileBrowserHandler::HasFileInCurrentDirectory(std::string_view inName) const
{
    const auto files = Browser().Files();
    const auto found = std::ranges::find(files, inName, &FileBrowser::Entry::name);
    return found == files.end() ? "" : found->path;
}
