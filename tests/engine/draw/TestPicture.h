#pragma once
#include "../TestFrames.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include <filesystem>

/// A picture of the scene, drawn where nobody sees it. At first it is 200 x 100 pixels of a unit each, about
/// (0, 0).
class TestPicture : public TestFrames {
protected:
    TestPicture()
    {
        if (!Screen::IsDrawing())
            Screen::Open({.window = Screen::Options::HIDDEN});
        Resize(200, 100);
    }

    void Resize(int inWidth, int inHeight)
    {
        Screen::SetSize(inWidth, inHeight);
        camera.SetOrthographicSize(inHeight / 2.0f);
    }

    /// Draws what stands there now; Pixel reads from it.
    void Draw() { _pixels = Screen::Pixels(); }
    /// The colour at a point of the world, "#RRGGBBAA".
    std::string Pixel(Vec2 inPoint) const
    {
        const Vec3 at = camera.WorldToScreen(inPoint);
        const uint8_t* pixel = &_pixels.at((size_t(at.y) * Screen::Width() + size_t(at.x)) * 4);
        return TextForm<Color>::Write(
            {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f});
    }
    /// To look at: build/pictures/NAME.png.
    static void Save(const std::string& inName)
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        Screen::SavePicture((folder / (inName + ".png")).string());
    }

    /// A square of one colour with the side in pixels.
    static Asset<Sprite> Square(Color inColor, int inSide = 20)
    {
        auto texture = Texture::OfSize(inSide, inSide);
        std::vector<uint8_t> pixels;
        for (int i = 0; i < inSide * inSide; ++i)
            for (const float part : {inColor.r, inColor.g, inColor.b, inColor.a})
                pixels.push_back(uint8_t(part * 255 + 0.5f));
        texture->SetPixels(std::move(pixels));
        return Sprite::Of(std::move(texture));
    }
    SpriteRenderer& Put(const Asset<Sprite>& inSprite, Vec3 inPlace)
    {
        SceneObject& child = SceneObject::Create("Sprite", object);
        child.transform().SetLocalPosition(inPlace);
        auto& renderer = child.AddComponent<SpriteRenderer>();
        renderer.SetSprite(inSprite);
        return renderer;
    }

    Camera& camera = SceneObject::Create("Camera", object).AddComponent<Camera>();

private:
    std::vector<uint8_t> _pixels;
};
