#pragma once
#include "engine/draw/Sprite.h"

/// The sprites of the board, by name.
class InGameResourceManager {
public:
    /// Before the names of the counters and buttons: "UI_bg_cleaner".
    static constexpr const char* PREFIX_UI = "UI";
    static InGameResourceManager& It();

    /// Loads the sheets once.
    void LoadResources();
    /// A sheet in addition; its sprites replace those of the same name.
    void LoadImages(std::string_view inSheet, std::string_view inPrefix = {});
    /// A single sprite, under its own name.
    void LoadImage(std::string_view inPath);
    /// None, and a log line, when there is none. Without a prefix the name stands alone.
    Asset<Sprite> GetSprite(std::string_view inName, std::optional<std::string_view> inPrefix = {}) const;

private:
    std::unordered_map<std::string, Asset<Sprite>> _sprites;
    bool _isReady = false, _hasEditorSheet = false;
};
