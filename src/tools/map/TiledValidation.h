#pragma once
#include "engine/Component.h"

class Button;
class Label;
class Toggle;

/// The screen that holds a map file against the server's table of structures. An empty report means that all
/// agrees.
class TiledValidation : public Component {
public:
    /// Asks for the file.
    void LoadFile();
    /// Lets the title read the player's data anew.
    void DeleteData();

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void Validate(const std::string& inFile);

    Ref<Label> log, _verdict;
    Ref<Button> load, deleteData;
    Ref<Toggle> toggleGizmo;
};

/// The screen that remembers the path of a map file for other tools, and then starts the game.
class TiledLoadDataUI : public Component {
public:
    static std::string filePath();
    /// None when nothing is remembered.
    static std::optional<std::string> savedFilePath();
    /// Asks for the file.
    void OnLoad();

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void Remember(const std::string& inFile);

    Ref<Label> pathField;
    Ref<Button> load;
};
