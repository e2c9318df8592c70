#pragma once
#include "engine/Component.h"

/// How the popup stack comes by a popup of a class. Each popup class has one in its source file, which also
/// makes the class known to templates:
///
///     POPUP(PopupSetting, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupSetting",
///           .sync = false);
struct PopupAttribute {
    /// Its template in the package, or where to download it.
    std::string_view local_path, url_path;
    /// Opened inside the call; else the busy spinner shows while the template loads.
    bool sync = true;
    /// Comes from the package.
    bool local = true;
    /// Opens only where no other popup is open.
    bool first_state = false;
    /// It may come at any time, above whatever is open and below what comes next. Others of its class wait
    /// behind it, each with something else to say.
    bool question = false;

    /// A class without one has that of the class that it derives from; none when there is none.
    static const PopupAttribute* Of(const ComponentType& inPopupType);
    static bool IsQuestion(const ComponentType& inPopupType);
    static bool Declare(const ComponentType& inPopupType, const PopupAttribute& inAttribute);
};

#define POPUP(ClassName, ...)                                                                                \
    COMPONENT(ClassName);                                                                                    \
    static const bool DECLARED_##ClassName =                                                                 \
        PopupAttribute::Declare(ComponentType::Of<ClassName>(), {__VA_ARGS__})
