#pragma once
#include "engine/Component.h"
#include "engine/draw/Material.h"

class Camera;

enum class SpriteOrientation { TopLeft, MiddleCenter };

/// Multiplies the view with a small picture of the light.
class LightRenderTexture : public Component {
public:
    /// inMultiplier: how many times larger than the texture the screen is.
    void SetRender(Asset<Texture> inTexture, float inMultiplier);

    void Fields(FieldList& f) override { f("spriteOrientation", spriteOrientation); }

private:
    SpriteOrientation spriteOrientation = SpriteOrientation::TopLeft;
    Asset<Material> _spriteMaterial;
};

/// Lets the camera on its object draw the light, at a sixteenth of the size, and keeps it as wide as the
/// world's.
class LightManager : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnShow() override;

private:
    void PrepareCamera();
    void OnBeforeDrawing();
    void UpdateTexture();

    Ref<Camera> mainCamera, _spriteLightCamera;
    Ref<LightRenderTexture> lightRender;
    /// As they were when the texture was made.
    float _previousCameraOrthoSize = 0;
    int _lastScreenWidth = -1, _lastScreenHeight = -1;
};
