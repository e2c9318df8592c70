#pragma once
#include "engine/SceneObject.h"

class Animator;
class Image;

/// A balloon on the HUD that follows a place of the town.
class BaseBubbleUI : public Component {
public:
    /// Calls back once, when it has closed. It does so by itself that long after it has opened; never with a
    /// duration of 0 or less.
    void Show(Callback<> inCallback, float inDuration);
    void Close();
    /// At once, without its animation.
    void ForceClose();
    /// Over a place of the world.
    void SetPosition(Vec3 inPosition);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    /// In each frame, when the camera stands where it is drawn from.
    virtual void Updater() = 0;
    bool EndsByItself() const { return _duration > 0; }
    /// Shows the picture of an emotion or a character, in its own size.
    static void SetPicture(Image& ioImage, std::string_view inId);

private:
    void OnAfterOpened();
    Routine Co_Wait();
    void OnAfterClosed();
    void OnCameraMoved(Vec3);

    Ref<Animator> _animator;
    Callback<> _callback;
    float _duration = 0;
    bool _isHeard = false;
};
