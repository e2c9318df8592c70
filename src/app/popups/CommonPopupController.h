#pragma once
#include "app/popups/SimplePopup.h"

/// The dialogs of `SimplePopup` for who would rather say nothing than wait: while one is open, a second is
/// dropped without a callback.
class CommonPopupController {
public:
    using Options = SimplePopup::Options;

    void Alert(const std::string& inText, Callback<> inCallback = {}, const Options& inOptions = {}) const;
    void ConfirmOneButton(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback = {},
                          const Options& inOptions = {}) const;
    void Confirm(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback = {},
                 const Options& inOptions = {}) const;
    /// This one does wait.
    static constexpr auto ConfirmReserved = SimplePopup::ConfirmReserved;
};

namespace PopupTypeUtil {
/// The class of a kind of popup, by number; none for a number that names none.
inline const ComponentType* GetPopupType(int inType)
{
    return inType == 0 ? ComponentType::Find("PopupClearDistrict") : nullptr;
}
} // namespace PopupTypeUtil
