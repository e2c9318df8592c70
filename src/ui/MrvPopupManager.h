#pragma once
#include "ui/MrvPopup.h"
#include "ui/PopupAttribute.h"
#include <unordered_set>

/// Published when a popup has been opened, and when one has been taken off the stack.
struct MessageOpenedPopup {
    Ref<MrvPopup> Popup;
    /// How many there are now.
    int CurrentPopupCount;
};
struct MessageClosedPopup {
    Ref<MrvPopup> Popup;
    int CurrentPopupCount;
};

/// What it takes to open a popup. The first callback gets the popup before it opens, the second its
/// parameters when it has closed.
struct ReservedPopupData {
    const ComponentType* popupType;
    Callback<MrvPopup&> creationCallback;
    Callback<const Hashtable&> closedCallback;
    Hashtable param;
};

/// The popups on the screen, one above the other, and those that wait until another one has closed. The game
/// uses `PopupManager::Instance()`.
class MrvPopupManager : public Component {
public:
    /// Opens a popup on top. False when it can't be, and then no callback runs: one of its class is open or
    /// loading already, it wants to be the only one, or it has no template.
    bool Show(const ComponentType& inPopupType, Callback<MrvPopup&> inCreationCallback = {},
              Callback<const Hashtable&> inClosedCallback = {}, Hashtable inParam = {});
    template <class T>
    bool Show(Callback<MrvPopup&> inCreationCallback = {}, Callback<const Hashtable&> inClosedCallback = {},
              Hashtable inParam = {})
    {
        return Show(ComponentType::Of<T>(), inCreationCallback, inClosedCallback, std::move(inParam));
    }
    /// The same once the popup that is on top now has closed, or the one of the same class that lies below
    /// it; at once when there is none.
    void Reserve(const ComponentType& inPopupType, Callback<MrvPopup&> inCreationCallback = {},
                 Callback<const Hashtable&> inClosedCallback = {}, Hashtable inParam = {});
    template <class T>
    void Reserve(Callback<MrvPopup&> inCreationCallback = {},
                 Callback<const Hashtable&> inClosedCallback = {}, Hashtable inParam = {})
    {
        Reserve(ComponentType::Of<T>(), inCreationCallback, inClosedCallback, std::move(inParam));
    }

    int displayedPopupCount() const { return int(_popupList.size()); }
    bool hasNoPopup() const { return _popupList.empty(); }
    int reservedPopupCount() const { return int(_reservedPopupDatas.size()); }
    Ref<MrvPopup> topPopup() const { return hasNoPopup() ? nullptr : _popupList.back(); }
    Ref<MrvPopup> secondPopup() const;
    /// The popup of exactly that class, or of that class or one derived from it; none when none is open.
    Ref<MrvPopup> GetOpenedPopup(const ComponentType& inPopupType) const;
    template <class T> Ref<T> GetPopup() const;

    /// Called by a popup that has closed: takes it off the stack, closes what lay above it when it began to
    /// close, and opens what waited for it unless inIsCancelledNext.
    void Remove(MrvPopup& inPopup, bool inIsCancelledNext, bool inIsDestroyRequired);
    void RemoveTopPopup(bool inIsCancelledNext);
    /// Closes all with their callbacks; those that still load are forgotten.
    void CloseAll(bool inIsCancelledNext);
    /// Takes all away without a callback or a message, and forgets what waits.
    void Clear();
    /// Destroys those that were removed without being destroyed.
    void RemoveWatingRemovalList();

    /// Only the popup on top hears of the key.
    void OnAndroidBackButton();
    /// Lets the world map show what this popup leaves room for; everything when there is none.
    void SetWorldMapUI(Ref<MrvPopup> inPopup);
    /// For popups opened from now on; none for the main camera.
    void SetViewCamera(Ref<Camera> inCamera) { _viewCamera = inCamera; }

    /// Of a class's template, for who downloads them.
    virtual int GetVersion(const ComponentType& /*inPopupType*/) const { return 0; }

protected:
    /// Gets a template that is no part of the package.
    virtual void LoadFromUrl(Callback<Ref<SceneObject>> inCallback, std::string_view inUrlPath,
                             bool inSync) = 0;

private:
    friend class MrvPopup;
    bool Show(ReservedPopupData inData);
    Routine Co_LoadPopup(std::string_view inPath, ReservedPopupData inData);
    bool OpenPopup(Ref<SceneObject> inTemplate, const ReservedPopupData& inData);
    Ref<MrvPopup> InstantiatePopup(const ComponentType& inPopupType, Ref<SceneObject> inTemplate);
    void ShowReserved(size_t inDepth);
    void DropReserved(size_t inDepth);
    void ForgetLoading();

    /// From the lowest up. A popup is here from its creation until it has closed.
    std::vector<Ref<MrvPopup>> _popupList;
    int _lastNumber = 0;
    /// In the order in which they came, each with the place on the stack of the popup that it waits for.
    std::vector<std::pair<size_t, ReservedPopupData>> _reservedPopupDatas;
    std::vector<const ComponentType*> _loadingPopups;
    /// Templates that were loaded over frames once: from then on they are there at once.
    std::unordered_set<std::string_view> _preloadedResources;
    std::vector<Ref<MrvPopup>> _watingRemovalList;
    Ref<Camera> _viewCamera;
};

template <class T> Ref<T> MrvPopupManager::GetPopup() const
{
    for (const auto& popup : _popupList)
        if (const auto found = popup.As<T>())
            return found;
    return nullptr;
}
