#pragma once
#include "engine/Geometry.h"
#include "foundation/settings/PackageSettings.h"

/// What a tool that makes popup templates begins with: "PopupManagerSpec" in the package, or else these. The
/// popup stack doesn't ask it.
struct MrvPopupManagerSpec {
    static constexpr const char* configAssetName = "PopupManagerSpec";
    static const MrvPopupManagerSpec& Instance()
    {
        static const auto instance = ReadSettings<MrvPopupManagerSpec>(configAssetName);
        return instance;
    }

    Vec2 referanceResolution{640, 1136};
    float referencePixelsPerUnit = 100, planeDistance = 100;
    int useableSortingLayerDepth = 100;
    std::string sortingLayer = "Default", openSound = "UI_PopOpen_01@sfx_ui",
                closeSound = "UI_PopClose_01@sfx_ui";
    /// The path of a machine; "" for none.
    std::string animationController;

    void Fields(FieldList& f)
    {
        f("referanceResolution", referanceResolution)("referencePixelsPerUnit", referencePixelsPerUnit);
        f("useableSortingLayerDepth", useableSortingLayerDepth)("sortingLayer", sortingLayer);
        f("planeDistance", planeDistance)("openSound", openSound)("closeSound", closeSound);
        f("animationController", animationController);
    }
};
