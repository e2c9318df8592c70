#include "engine/interface/Image.h"
#include "../draw/TestPicture.h"
#include "engine/files/XmlFile.h"
#include "engine/interface/Canvas.h"

namespace {
constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1};
const std::string RED_PIXEL = "#FF0000FF", GREEN_PIXEL = "#00FF00FF", BLUE_PIXEL = "#0000FFFF",
                  NOTHING = "#000000FF";

/// Pictures of a canvas, a pixel for each unit. Places are units from its middle.
class ImageTest : public TestPicture {
protected:
    ImageTest()
    {
        Resize(int(Screen::DESIGN.x), int(Screen::DESIGN.y));
        FrameLoop::Step();
    }

    Image& Add(Rect inArea, Color inColor, Ref<SceneObject> inParent = nullptr)
    {
        SceneObject& element = SceneObject::CreateRect("Image", inParent ? inParent : &canvas.sceneObject());
        element.rectTransform().SetSizeDelta({inArea.width, inArea.height});
        element.rectTransform().SetAnchoredPosition(inArea.Center());
        Image& image = element.AddComponent<Image>();
        image.SetKind(EImageKind::PLAIN);
        image.SetColor(inColor);
        return image;
    }
    Canvas& canvas = SceneObject::CreateRect("Canvas", object).AddComponent<Canvas>();
};

/// 3 x 3 squares: corners red, edges green, the middle blue. The outer ones are the sprite's borders.
Asset<Sprite> Framed()
{
    auto texture = Texture::OfSize(30, 30);
    std::vector<uint8_t> pixels;
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 30; ++x) {
            const int edges = (x / 10 != 1) + (y / 10 != 1);
            const Color color = edges == 2 ? RED : edges == 1 ? GREEN : BLUE;
            for (const float part : {color.r, color.g, color.b, color.a})
                pixels.push_back(uint8_t(part * 255));
        }
    texture->SetPixels(std::move(pixels));
    return Sprite::ReadSheet(
               XmlFile::OfText("<sheet><sprite name='frame' rect='0,0,30,30' border='10,10,10,10'/></sheet>",
                               "test"),
               texture)
        .front();
}
} // namespace

TEST_F(ImageTest, ChildrenLieAboveTheirParentsAndLaterSiblings)
{
    Image& low = Add({-200, -200, 400, 400}, RED);
    Add({-100, -100, 200, 200}, GREEN, low.sceneObject());
    Add({0, -200, 400, 400}, BLUE);
    Draw();
    EXPECT_EQ(Pixel({-150, 0}), RED_PIXEL);
    EXPECT_EQ(Pixel({-50, 0}), GREEN_PIXEL);
    EXPECT_EQ(Pixel({50, 0}), BLUE_PIXEL);
    EXPECT_EQ(Pixel({-300, 0}), NOTHING);
}

TEST_F(ImageTest, AGroupFadesAllBelowIt)
{
    Image& low = Add({-200, -200, 400, 400}, RED);
    Add({-100, -100, 200, 200}, GREEN, low.sceneObject());
    low.sceneObject().AddComponent<CanvasGroup>().SetAlpha(0);
    Draw();
    EXPECT_EQ(Pixel({0, 0}), NOTHING);
    EXPECT_EQ(Pixel({-150, 0}), NOTHING);
}

TEST_F(ImageTest, MasksCutWhatLiesBelowThem)
{
    Image& window = Add({-100, -100, 200, 200}, RED);
    Add({-400, -50, 800, 100}, GREEN, window.sceneObject());
    window.sceneObject().AddComponent<Mask>();
    Draw();
    EXPECT_EQ(Pixel({0, 0}), GREEN_PIXEL);
    EXPECT_EQ(Pixel({0, 80}), RED_PIXEL);
    EXPECT_EQ(Pixel({150, 0}), NOTHING);
}

TEST_F(ImageTest, HolesShowWhatLiesBehindTheirSiblings)
{
    Add({-600, -300, 1200, 600}, RED);
    SceneObject& layer = Add({-600, -300, 1200, 600}, {0, 0, 0, 0}).sceneObject();
    SceneObject& holes = SceneObject::CreateRect("holes", layer);
    holes.AddComponent<Holes>();
    Add({-50, -50, 100, 100}, GREEN, holes);
    Add({200, -50, 100, 100}, GREEN, holes);
    Add({-600, -300, 1200, 600}, BLUE, layer);
    Add({-50, 100, 100, 100}, GREEN);
    Draw();
    EXPECT_EQ(Pixel({0, 0}), RED_PIXEL);
    EXPECT_EQ(Pixel({250, 0}), RED_PIXEL);
    EXPECT_EQ(Pixel({100, 0}), BLUE_PIXEL);
    EXPECT_EQ(Pixel({0, 150}), GREEN_PIXEL) << "what comes later is whole again";
    holes.SetActive(false);
    Draw();
    EXPECT_EQ(Pixel({0, 0}), BLUE_PIXEL);
}

TEST_F(ImageTest, ARadialImageFillsLikeAClock)
{
    Image& image = Add({-200, -200, 400, 400}, {});
    image.SetSprite(Square(RED));
    image.SetKind(EImageKind::RADIAL);
    // Just before the hour in each quarter.
    const Vec2 QUARTERS[] = {{180, 50}, {50, -180}, {-180, -50}, {-50, 180}};
    const struct {
        float amount;
        int quarters;
    } CASES[] = {{-0.5f, 0}, {0, 0}, {0.25f, 1}, {0.5f, 2}, {0.75f, 3}, {1, 4}, {1.5f, 4}};
    for (const auto& each : CASES) {
        image.SetFillAmount(each.amount);
        Draw();
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(Pixel(QUARTERS[i]), i < each.quarters ? RED_PIXEL : NOTHING) << each.amount << " " << i;
    }
}

TEST_F(ImageTest, ASlicedImageKeepsItsCorners)
{
    Image& image = Add({-300, -150, 600, 300}, {});
    image.SetSprite(Framed());
    image.SetKind(EImageKind::SLICED);
    const struct {
        EImageKind kind;
        Vec2 place;
        std::string pixel;
    } CASES[] = {
        {EImageKind::SLICED, {-296, 146}, RED_PIXEL},  {EImageKind::SLICED, {-250, 146}, GREEN_PIXEL},
        {EImageKind::SLICED, {-250, 100}, BLUE_PIXEL}, {EImageKind::SLICED, {296, -146}, RED_PIXEL},
        {EImageKind::SIMPLE, {-250, 100}, RED_PIXEL},  {EImageKind::SIMPLE, {0, 0}, BLUE_PIXEL},
        {EImageKind::TILED, {-296, -146}, RED_PIXEL},  {EImageKind::TILED, {-255, -105}, BLUE_PIXEL},
    };
    for (const auto& each : CASES) {
        image.SetKind(each.kind);
        Draw();
        EXPECT_EQ(Pixel(each.place), each.pixel)
            << int(each.kind) << " at " << each.place.x << "," << each.place.y;
    }
}

// What figures and other renderers need to stand between the images of a popup.
TEST_F(ImageTest, ARendererOfTheCanvasLayerIsDrawnInTheOrderOfTheTree)
{
    Add({-200, -200, 400, 400}, RED);
    SceneObject& figure = SceneObject::CreateRect("figure", canvas.sceneObject());
    auto& renderer = figure.AddComponent<SpriteRenderer>();
    renderer.SetSprite(Square(GREEN, 100));
    renderer.SetSortingLayer("Canvas");
    Add({0, -200, 400, 400}, BLUE);
    Draw();
    EXPECT_EQ(Pixel({-20, 0}), GREEN_PIXEL);
    EXPECT_EQ(Pixel({20, 0}), BLUE_PIXEL);
}
