#pragma once
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Toggle.h"
#include "engine/motion/Animator.h"
#include "foundation/helpers/Hashtable.h"

class CanvasGroup;
class MrvPopup;
class MrvPopupManager;

/// A popup that says which bars of the world map stay in sight while it is open.
class I_WorldMapUI {
public:
    virtual bool TopUIEnable() const = 0;
    virtual bool BottomUIEnable() const = 0;
    /// Whether the bars slide in or out for this popup even when they already are as it wants them.
    virtual bool Force() const { return false; }
};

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

/// Published to have the world map show now what this popup leaves room for, as it does in each frame.
struct MessageSetWorldMapUI {
    Ref<MrvPopup> Popup;
};

/// Marks a popup behind which the characters of the world map stay in sight.
class I_IgnoreCharaterVisiblity {};

/// The base of every popup. Others open one through the popup stack; it is opened once and closed once:
///
///     PopupManager::Instance().Show<PopupSetting>();
///
/// Its template is a copy of "Prefabs/Widgets/Popup", which has all that a popup needs: a canvas, the clips
/// in which it opens and closes, and the children "Background" (fingers are shut out while it moves) and
/// "Dimmed".
class MrvPopup : public Component, public ButtonListener, public InputFieldListener, public ToggleListener {
public:
    /// Its dark outlasts it by that.
    static constexpr float DARK_SECONDS = 0.2f;

    /// Called by the stack. inCallback gets the parameters, as the popup leaves them, when it has closed.
    void Open(Callback<const Hashtable&> inCallback, Hashtable inParam);
    /// With its clip, if it has one. Without the callback, or without opening what waits behind this popup,
    /// if the caller says so.
    void Close(bool isCallbackEnabled = true, bool isCanceledNext = false);
    void CloseWithoutClosingAnimation();
    /// The player wants to leave it.
    virtual void Exit() { Close(); }
    /// Exits it, unless it is opening or closing.
    virtual void OnAndroidBackbutton();

    const Hashtable& Param() const { return _param; }
    template <class T> T GetParam(const Hashtable::Key& inKey) const { return _param.Get<T>(inKey); }
    template <class T> void SetParam(Hashtable::Key inKey, T inValue)
    {
        _param.Set(std::move(inKey), std::move(inValue));
    }
    bool HasParam(const Hashtable::Key& inKey) const { return _param.Has(inKey); }

    Ref<Canvas> popupCanvas() const { return _popupCanvas; }
    Ref<MrvPopupManager> popupManager() const { return _popupManager; }
    int usableSortingLayerDapth() const { return _usableSortingLayerDapth; }
    const std::string& sortingLayerName() const { return _popupCanvas->SortingLayer(); }
    void SetSortingLayerName(std::string_view inName) { _popupCanvas->SetSortingLayer(inName); }
    int sortingOrder() const { return _popupCanvas->SortingOrder(); }
    void SetSortingOrder(int inOrder) { _popupCanvas->SetSortingOrder(inOrder); }
    /// None: it lies above all cameras.
    void SetViewCamera(Ref<Camera> inCamera);
    /// All of the design is seen: a wide screen is fitted to its height, any other to its width.
    void UpdateCanvasScaler() { _popupCanvas->SetMatch(Canvas::FIT); }
    void ShowDimmedImage(bool bShow);

    /// "clip@group"; nothing for an empty text.
    void PlaySound(std::string_view inClipAtGroup);
    virtual void PlaySound(std::string_view inClip, std::string_view inGroup);

    void OnButtonEvent(Ref<Button>) override {}
    void OnInputFieldEnd(Ref<InputField>) override {}
    void OnToggleEvent(Ref<Toggle>) override {}

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    // Derived classes that override one of these call it.
    void OnCreate() override;
    /// Before it is seen: the time to fill it, or to close it.
    virtual void PrevOpen() {}
    /// It stands, and fingers count.
    virtual void PostOpen() {}
    virtual void PrevClose() {}
    virtual void PostClose() {}
    /// It has opened: bars of the world map make room.
    virtual void SetWorldMapUI(Ref<MrvPopup> inPopup);

    // The clips call these three: when the popup is to be seen, and at the end of opening and of closing.
    void AwakeBackgoundAndDimmed() { _popupCanvas->SetEnabled(true); }
    virtual void LastOpen();
    virtual void LastClose();

    Hashtable _param;
    Callback<const Hashtable&> _callback;
    Ref<SceneObject> _bg, _dimmed;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Canvas> _popupCanvas;
    Ref<MrvPopupManager> _popupManager;

private:
    friend class MrvPopupManager;
    bool IsAnimated() const { return _animator && _animator->IsEnabled() && IsActiveAndEnabled(); }
    void BeginClosing();
    void EndClosing(bool isCanceledNext);
    void TellClosed();

    bool _isDimmed = true;
    /// How far it is drawn above the popup below it: the room for what lies between.
    int _usableSortingLayerDapth = 50;
    std::string _openSound = "UI_PopOpen_01@sfx_ui", _closeSound = "UI_PopClose_01@sfx_ui";

    Ref<Animator> _animator;
    /// All that were open when it began to close.
    std::vector<Ref<MrvPopup>> _others;
    /// The pixel at which a finger has closed it.
    std::optional<Vec2> _tap;
    bool _isOpend = false, _isClosed = false;
    /// Opening or closing.
    bool _animating = true;
};
