#include "engine/draw/Sprite.h"
#include "../TestFrames.h"
#include "../TestPackage.h"

namespace {
/// Two pixels wide and three high, each with a colour of its own.
Asset<Texture> Picture()
{
    const auto texture = Texture::OfSize(2, 3);
    std::vector<uint8_t> pixels(2 * 3 * 4);
    for (size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = uint8_t(i * 10 + 15);
    texture->SetPixels(pixels);
    return texture;
}
} // namespace

TEST(Texture, ComesBackFromPngPixelByPixel)
{
    const auto texture = Picture();
    const auto back = Texture::FromBytes(texture->ToPng());
    EXPECT_EQ(back->Width(), 2);
    EXPECT_EQ(back->Height(), 3);
    EXPECT_EQ(back->Pixels(), texture->Pixels());
}

// Red above blue. One that was cut off would be half grey.
TEST(Texture, IsReadFromAWholeJpegOnly)
{
    const std::string bytes = *Text::FromBase64(
        "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoHBwYIDAoMDAsKCwsNDhIQDQ4RDgsLEBYQERMU"
        "FRUVDA8XGBYUGBIUFRT/2wBDAQMEBAUEBQkFBQkUDQsNFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQU"
        "FBQUFBQUFBQUFBT/wAARCAAQABADAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAf/xAAUEAEAAAAAAAAAAAAAAAAAAAAA"
        "/8QAFwEBAQEBAAAAAAAAAAAAAAAAAAgHCf/EABQRAQAAAAAAAAAAAAAAAAAAAAD/2gAMAwEAAhEDEQA/AIozdaoCXujqBwH/"
        "2Q==");
    const auto picture = Texture::FromBytes(bytes);
    const auto colorAt = [&](int inX, int inY) {
        const uint8_t* pixel = &picture->Pixels()[size_t(inY * 16 + inX) * 4];
        return Text::Format("{0} {1}", pixel[0] > 150 ? "red" : pixel[2] > 150 ? "blue" : "?", pixel[3]);
    };
    EXPECT_EQ(colorAt(3, 15), "red 255");
    EXPECT_EQ(colorAt(3, 0), "blue 255");

    const HeardLog log;
    for (const size_t length : {2, 100, int(bytes.size()) - 12})
        EXPECT_FALSE(Texture::FromBytes(bytes.substr(0, length))) << length;
}

// Each pass goes over the whole picture: thousands would stop the game for seconds.
TEST(Texture, IsReadFromAJpegOfFewPasses)
{
    const auto part = [](char inKind, const std::string& inData) {
        return std::string{'\xff', inKind, '\0', char(inData.size() + 2)} + inData;
    };
    const auto bytesOf = [](auto... inBytes) { return std::string{char(inBytes)...}; };
    const std::string head = bytesOf(0xff, 0xd8) + part('\xdb', '\0' + std::string(64, '\1')) +
                             part('\xc2', bytesOf(8, 0, 8, 0, 8, 1, 1, 0x11, 0)) +
                             part('\xc4', '\0' + ('\1' + std::string(16, '\0'))) +
                             part('\xc4', '\x10' + ('\1' + std::string(16, '\0'))) +
                             part('\xda', bytesOf(1, 1, 0, 0, 0, 0)) + '\x7f',
                      pass = part('\xda', bytesOf(1, 1, 0x10, 1, 63, 0)) + '\x7f';
    const auto picture = [&](int inPasses) {
        std::string bytes = head;
        for (int i = 0; i < inPasses; ++i)
            bytes += pass;
        return Texture::FromBytes(bytes + bytesOf(0xff, 0xd9));
    };
    HeardLog log;
    EXPECT_TRUE(picture(20));
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(picture(1000));
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST(Texture, ThatIsNoPictureGivesOneLineAndNone)
{
    const std::string png = Picture()->ToPng();
    const TestPackage package;
    for (const std::string& bytes : {std::string(), std::string("<html>404</html>"), png.substr(0, 40),
                                     png.substr(0, png.size() - 14)}) {
        package.Write("Photo.png", bytes);
        const HeardLog log;
        EXPECT_FALSE(Texture::FromBytes(bytes, "http://friend/photo"));
        EXPECT_FALSE(Texture::Load("photo"));
        ASSERT_EQ(log.Lines().size(), 2u);
        EXPECT_NE(log.Lines()[0].find("http://friend/photo"), std::string::npos);
        EXPECT_NE(log.Lines()[1].find("Photo.png"), std::string::npos);
    }
    const HeardLog log;
    EXPECT_FALSE(Texture::Load("nobody"));
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST(Sprite, StandsOnItsSheetAsTheFileSays)
{
    const TestPackage package;
    package.Write("Sprites/X.png", Texture::OfSize(100, 60)->ToPng());
    package.Write("Sprites/X.sheet", R"(<sheet texture="X.png" scale="2">
        <sprite name="panel" rect="10,20,40,30" pivot="0.5,0" border="4,6,8,10"/>
        <sprite name="coin" rect="0,0,10,10"/>
    </sheet>)");
    const auto& sheet = Sprite::LoadSheet("Sprites/X");
    ASSERT_EQ(sheet.size(), 2u);
    EXPECT_EQ(sheet[1]->Name(), "coin");
    const auto panel = Sprite::Load("sprites/x/Panel");
    ASSERT_EQ(panel, sheet[0]);
    EXPECT_EQ(panel->Area(), (Rect{10, 10, 40, 30}));
    EXPECT_EQ(panel->Bounds(), (Rect{-10, 0, 20, 15}));
    EXPECT_EQ(panel->Border().top, 5);
    EXPECT_EQ(panel->TextureCoordinates()[0], (Vec2{0.1f, 10 / 60.0f}));
    EXPECT_FALSE(Sprite::Load("Sprites/X/nothing"));
    EXPECT_TRUE(Sprite::LoadSheet("Sprites/Missing").empty());
}

TEST(Sprite, ThatLeavesItsPictureIsReportedAndLeftOut)
{
    const TestPackage package;
    package.Write("Y.png", Texture::OfSize(10, 10)->ToPng());
    package.Write("Y.sheet", "<sheet texture='Y.png'>\n<sprite name='a' rect='0,0,11,5'/>\n"
                             "<sprite name='b' rect='none'/>\n<sprite name='c' rect='5,5,5,5'/>\n</sheet>");
    package.Write("Z.sheet", "<sheet>\n<sprite");
    package.Write("W.sheet", "<sheet texture='gone.png'/>");
    const HeardLog log;
    const auto& sheet = Sprite::LoadSheet("Y");
    ASSERT_EQ(sheet.size(), 1u);
    EXPECT_EQ(sheet[0]->Name(), "c");
    Sprite::LoadSheet("Z");
    Sprite::LoadSheet("W");
    ASSERT_EQ(log.Lines().size(), 4u);
    const char* expected[] = {"Y.sheet:2", "Y.sheet:3", "Z.sheet:2", "W.sheet:1"};
    for (size_t i = 0; i < std::size(expected); ++i)
        EXPECT_NE(log.Lines()[i].find(expected[i]), std::string::npos) << log.Lines()[i];
}
