#pragma once
#include "base/Event.h"
#include "ui/MrvPopup.h"
#include "ui/PopupAttribute.h"
#include <unordered_set>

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
    /// A stack of that class, on an object of its own.
    template <class T> static T& Initialize()
    {
        return SceneObject::Create(Text::Format("[{0}]", TypeName<T>())).template AddComponent<T>();
    }

    /// Opens a popup on top. False when it can't be, and then no callback runs: one of its class is open or
    /// loading already, it wants to be the only one, or it has no template.
    bool Show(ReservedPopupData inData);
    template <class T>
    bool Show(Callback<MrvPopup&> inCreationCallback = {}, Callback<const Hashtable&> inClosedCallback = {},
              Hashtable inParam = {})
    {
        return Show({&ComponentType::Of<T>(), inCreationCallback, inClosedCallback, std::move(inParam)});
    }
    /// The same once the popup that is on top now has closed, or the one of the same class that lies below
    /// it; at once when there is none.
    void Reserve(ReservedPopupData inData);
    template <class T>
    void Reserve(Callback<MrvPopup&> inCreationCallback = {},
                 Callback<const Hashtable&> inClosedCallback = {}, Hashtable inParam = {})
    {
        Reserve({&ComponentType::Of<T>(), inCreationCallback, inClosedCallback, std::move(inParam)});
    }

    /// From the lowest up. One that closes is among them until it has gone.
    std::vector<Ref<MrvPopup>> Popups() const;
    int displayedPopupCount() const { return int(Popups().size()); }
    bool hasNoPopup() const { return Popups().empty(); }
    int reservedPopupCount() const { return int(std::ranges::count_if(_entries, &Entry::IsWaiting)); }
    Ref<MrvPopup> topPopup() const { return hasNoPopup() ? nullptr : Popups().back(); }
    Ref<MrvPopup> secondPopup() const { return displayedPopupCount() < 2 ? nullptr : Popups().end()[-2]; }
    /// The popup of exactly that class, or of that class or one derived from it; none when none is open.
    Ref<MrvPopup> GetOpenedPopup(const ComponentType& inPopupType) const;
    template <class T> Ref<T> GetPopup() const;

    /// Called by a popup that has closed: takes it off the stack, closes what lies on it, and opens what
    /// waited for it unless inIsCancelledNext.
    void Remove(MrvPopup& inPopup, bool inIsCancelledNext, bool inIsDestroyRequired);
    void RemoveTopPopup(bool inIsCancelledNext);
    /// Closes all with their callbacks. Nothing follows them but questions, and none with inIsCancelledNext.
    void CloseAll(bool inIsCancelledNext);
    /// Takes all away without a callback or a message, and forgets what waits.
    void Clear();
    /// Destroys those that were removed without being destroyed.
    void RemoveWatingRemovalList();

    /// The one in front hears of the key, if it stands.
    void OnAndroidBackButton();
    void SetWorldMapUI(Ref<MrvPopup> inPopup) { Publish(MessageSetWorldMapUI{inPopup}); }
    /// For popups opened from now on; none for the main camera.
    Ref<Camera> viewCamera() const { return _viewCamera; }
    void SetViewCamera(Ref<Camera> inCamera) { _viewCamera = inCamera; }

    /// Of a class's template, for who downloads them.
    virtual int GetVersion(const ComponentType& /*inPopupType*/) const { return 0; }

protected:
    /// Gets a template that is no part of the package.
    virtual void LoadFromUrl(Callback<Ref<SceneObject>> inCallback, std::string_view inUrlPath,
                             bool inSync) = 0;

private:
    /// A popup from the moment it is asked for until it has gone. It waits for another one to go, or its
    /// template loads, or it is open.
    struct Entry : ReservedPopupData {
        std::shared_ptr<Entry> before;
        Ref<MrvPopup> popup;
        bool IsWaiting() const { return bool(before); }
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    bool CreatePopup(std::shared_ptr<Entry> inEntry);
    Routine LoadPopupAsync(std::shared_ptr<Entry> inEntry, std::string_view inPath);
    bool PutOnTop(std::shared_ptr<Entry> inEntry, Ref<SceneObject> inTemplate);
    Ref<MrvPopup> InstantiatePopup(const ComponentType& inPopupType, SceneObject& inTemplate);
    void Leave(std::shared_ptr<Entry> inEntry, bool inIsCancelledNext);
    void StopLoading();

    /// The open ones from the lowest up; the others in the order in which they were asked for.
    Entries _entries;
    /// Templates that were loaded over frames once: from then on they are there at once.
    std::unordered_set<std::string_view> _preloadedResources;
    std::vector<Ref<MrvPopup>> _watingRemovalList;
    Ref<Camera> _viewCamera;
    /// While `CloseAll` tells an opener that his popup was closed: what he then reserves is dropped, but for
    /// questions.
    bool _isEnding = false;
};

template <class T> Ref<T> MrvPopupManager::GetPopup() const
{
    for (const auto& popup : Popups())
        if (const auto found = popup.As<T>())
            return found;
    return nullptr;
}
