#include "worldmap/ground/LightManager.h"
#include "engine/SceneObject.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Screen.h"

COMPONENT(LightRenderTexture);
COMPONENT(LightManager);

void LightRenderTexture::SetRender(Asset<Texture> inTexture, float inMultiplier)
{
    const float scale = Camera::Main()->OrthographicSize() / Screen::Height() * inMultiplier;
    const Vec2 size = Vec2{float(inTexture->Width()), float(inTexture->Height())} * scale;
    if (!_spriteMaterial)
        _spriteMaterial = Asset<Material>::Make("Unlit/SimpleLight");
    _spriteMaterial->SetMainTexture(std::move(inTexture));

    const bool isCentred = spriteOrientation == SpriteOrientation::MiddleCenter;
    const float left = isCentred ? -size.x : 0, top = isCentred ? size.y : 0;
    MeshData quad;
    quad.vertices = {{left, -size.y}, {left, top}, {size.x, -size.y}, {size.x, top}};
    quad.textureCoordinates = {{0, 0}, {0, 1}, {1, 0}, {1, 1}};
    quad.parts = {{{0, 1, 3, 0, 3, 2}}};
    const auto renderer = GetOrAddComponent<MeshRenderer>();
    renderer->SetSharedMaterial(_spriteMaterial);
    renderer->SetMesh(Asset<Mesh>::Make(std::move(quad), "SpriteMesh"));
}

void LightManager::Fields(FieldList& f)
{
    f("mainCamera", mainCamera)("lightRender", lightRender);
}

void LightManager::OnShow()
{
    if (!mainCamera)
        mainCamera = Camera::Main();
    PrepareCamera();
    transform().SetLocalPosition({});
}

void LightManager::PrepareCamera()
{
    if (_spriteLightCamera)
        return;
    if (!(_spriteLightCamera = GetComponent<Camera>())) {
        _spriteLightCamera = AddComponent<Camera>();
        _spriteLightCamera->SetBackground({0.25f, 0.25f, 0.25f, 1});
    }
    _spriteLightCamera->BeforeDrawing.Add(this, &LightManager::OnBeforeDrawing);
    // Cameras with a target draw first: without one, its first picture would come too late to be seen.
    _spriteLightCamera->SetTarget(Texture::Target(1, 1));
}

void LightManager::OnBeforeDrawing()
{
    const float size = mainCamera->OrthographicSize();
    if (size == _previousCameraOrthoSize && Screen::Width() == _lastScreenWidth &&
        Screen::Height() == _lastScreenHeight)
        return;
    _spriteLightCamera->SetOrthographicSize(_previousCameraOrthoSize = size);
    UpdateTexture();
}

void LightManager::UpdateTexture()
{
    constexpr float SMALLER = 16;
    _spriteLightCamera->SetTarget(nullptr);
    _lastScreenWidth = Screen::Width();
    _lastScreenHeight = Screen::Height();
    const Rect pixels = _spriteLightCamera->PixelArea();
    const auto side = [](float inPixels) { return std::max(int(std::ceil(inPixels / SMALLER)), 1); };
    const auto texture = Texture::Target(side(pixels.width), side(pixels.height));
    texture->SetPath("LightRenderTexture");
    _spriteLightCamera->SetTarget(texture);
    if (lightRender)
        lightRender->SetRender(texture, SMALLER);
}
