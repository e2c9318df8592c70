#include "storage/UrlImageLoader.h"
#include "base/Kept.h"
#include "engine/Device.h"
#include "engine/TestFrames.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Disk.h"
#include "engine/network/TestServer.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "storage/UrlAssetLoader.h"
#include "ui/UrlImage.h"

using MRVFramework::UrlImageDataBase;
using MRVFramework::UrlImageLoader;

namespace {
/// A picture of one colour.
Asset<Texture> Picture(uint8_t inRed)
{
    const auto texture = Texture::OfSize(110, 110);
    std::vector<uint8_t> pixels(110 * 110 * 4, 255);
    for (size_t i = 0; i < pixels.size(); i += 4)
        pixels[i] = inRed;
    texture->SetPixels(pixels);
    return texture;
}

class UrlImages : public TestFrames {
protected:
    UrlImages()
    {
        Device::PretendNetwork(Device::ENetwork::LOCAL);
        MorvaneNativeExtension::plugin = std::make_unique<MorvanePluginForEditor>();
        Services.ServerNow = [this] { return now; };
        Restart();
    }
    ~UrlImages() override
    {
        images->sceneObject().DestroyNow();
        MorvaneNativeExtension::plugin = nullptr;
        Device::PretendNetwork({});
    }

    void Restart()
    {
        if (images)
            images->sceneObject().DestroyNow();
        images = UrlImageLoader::Instance();
        images->Init({.defaultTex = Picture(0)});
    }
    /// The red of the picture that comes, -1 for none and -2 when nobody answers.
    int Red(const std::string& inPath)
    {
        int red = -2;
        images->GetImage(server.Address(inPath),
                         {&object, [&](const std::string&, const Asset<Texture>& inTexture) {
                              red = inTexture ? inTexture->Pixels()[0] : -1;
                          }});
        for (int i = 0; i < 20 && red == -2; ++i)
            FrameLoop::Step();
        return red;
    }

    std::atomic<int> requests = 0;
    /// "/bear/9": a picture with red 9; anything else isn't there.
    TestServer server{[this](const std::string& inRequest) {
        ++requests;
        const std::string path = inRequest.substr(4, inRequest.find(' ', 4) - 4);
        const auto red = Text::ToInt(path.substr(path.rfind('/') + 1));
        return red ? TestServer::Ok(Picture(uint8_t(*red))->ToPng())
                   : "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
    }};
    Ref<UrlImageLoader> images;
    double now = 0;
    HeardLog log;

private:
    const Kept<GameServices> _services{Services};
};
} // namespace

TEST_F(UrlImages, AreDownloadedOnceAndSurviveARestart)
{
    EXPECT_EQ(Red("/bear/9"), 9);
    EXPECT_EQ(Red("/bear/9"), 9);
    Restart();
    EXPECT_EQ(Red("/bear/9"), 9);
    EXPECT_EQ(requests, 1);

    const std::string file =
        Disk::CacheFolder() + "/" + UrlImageDataBase::FileName(server.Address("/bear/9"));
    Disk::Write(file, "damaged");
    Restart();
    EXPECT_EQ(Red("/bear/9"), 9);
    EXPECT_EQ(requests, 2);
}

// Both pictures have the file "119.bytes".
TEST_F(UrlImages, OfOneFileNameAreNotMistakenForEachOther)
{
    EXPECT_EQ(Red("/1/19"), 19);
    EXPECT_EQ(Red("/11/9"), 9);
    EXPECT_EQ(Red("/1/19"), 19);
    Restart();
    EXPECT_EQ(Red("/1/19"), 19);
    EXPECT_EQ(Red("/11/9"), 9);
}

TEST_F(UrlImages, ThatFailAreLeftAloneForAWhile)
{
    EXPECT_EQ(Red("/bear/none"), -2);
    EXPECT_EQ(Red("/bear/none"), -1);
    EXPECT_EQ(requests, 1);
    now += 6'000'001;
    EXPECT_EQ(Red("/bear/none"), -2);
    EXPECT_EQ(requests, 2);
    Device::PretendNetwork(Device::ENetwork::NONE);
    EXPECT_EQ(Red("/bear/9"), -1);
}

TEST_F(UrlImages, MakeRoomForThoseUsedLast)
{
    UrlImageDataBase index(Disk::CacheFolder(), 1000, 2);
    for (const auto& [url, time] : {std::pair("a", 1.0), {"b", 500.0}, {"c", 600.0}, {"d", 700.0}})
        index.RegistResource(url, time);
    EXPECT_EQ(index.GetResourceFileName("b", 900), "b.bytes");
    EXPECT_EQ(index.GetWillDestroyList(900), (std::vector<std::string>{"c", "a"}));
    EXPECT_EQ(index.GetWillDestroyList(1800), (std::vector<std::string>{"d", "c", "a"}));
    index.Save();
    EXPECT_EQ(UrlImageDataBase(Disk::CacheFolder(), 1000, 2).GetResourceFileName("d", 900), "d.bytes");
}

// The corner of the default mask is clear.
TEST_F(UrlImages, OfFriendsAreRound)
{
    const std::string url = server.Address("/bear/9");
    for (const bool isRound : {true, false}) {
        std::string alphas;
        images->GetImage(url + (isRound ? "" : "0"),
                         {&object,
                          [&](const std::string&, const Asset<Texture>& inTexture) {
                              const auto& pixels = inTexture->Pixels();
                              alphas = Text::Format("{0} {1}", pixels[3], pixels[(55 * 110 + 55) * 4 + 3]);
                          }},
                         false, 0, isRound);
        FrameLoop::Steps(5);
        EXPECT_EQ(alphas, isRound ? "0 255" : "255 255");
    }
}

// Some loaders have none.
TEST_F(UrlImages, WithoutAMaskStayAsTheyAre)
{
    images->sceneObject().DestroyNow();
    images = UrlImageLoader::Instance();
    images->Init({.mask = nullptr, .defaultTex = Picture(0)});
    int corner = -1;
    images->GetImage(server.Address("/bear/9"),
                     {&object, [&](auto&, auto& inTexture) { corner = inTexture->Pixels()[3]; }}, false, 0,
                     true);
    FrameLoop::Steps(5);
    EXPECT_EQ(corner, 255);
    EXPECT_EQ(Red("/bear/8"), 8);
}

TEST_F(UrlImages, AreShownWhenTheirPlaceIsSeenLater)
{
    object.SetActive(false);
    auto& renderer = object.AddComponent<SpriteRenderer>();
    renderer.SetSprite(Sprite::Of(Picture(1)));
    auto& image = object.AddComponent<UrlImage>();
    image.SetImage(server.Address("/photo/7"));
    object.SetActive(true);
    FrameLoop::Steps(10);
    EXPECT_EQ(renderer.GetSprite()->GetTexture()->Pixels()[0], 7);
    image.Reset();
    EXPECT_EQ(renderer.GetSprite()->GetTexture()->Pixels()[0], 1);
}

// The friend's photo comes late, when the shop's banner is wanted.
TEST_F(UrlImages, AreShownWhereTheyAreStillWanted)
{
    auto& renderer = object.AddComponent<SpriteRenderer>();
    renderer.SetSprite(Sprite::Of(Picture(1)));
    auto& image = object.AddComponent<UrlImage>();
    std::string seen;
    const auto note = [&](bool inIsThere) {
        seen +=
            Text::Format("{0}{1} ", inIsThere ? "" : "no ", renderer.GetSprite()->GetTexture()->Pixels()[0]);
    };
    image.SetImage(server.Address("/photo/7"), {&object, note});
    image.SetImage(server.Address("/banner/8"), {&object, note});
    FrameLoop::Steps(10);
    EXPECT_EQ(seen, "0 0 8 ");
    for (const char* nothing : {"", "ImageLoader/nobody"}) {
        image.SetImage(nothing);
        EXPECT_EQ(renderer.GetSprite()->GetTexture()->Pixels()[0], 1);
    }
}

TEST_F(UrlImages, CanBeSavedUnderTheirOwnNames)
{
    std::string saved;
    MRVFramework::UrlAssetLoader loader(Disk::CacheFolder() + "/stickers", images,
                                        {&object, [&](const std::string& inUrl, const std::string& inFile) {
                                             saved +=
                                                 Text::Format("{0}>{1} ", inUrl.substr(inUrl.rfind('/') + 1),
                                                              inFile.substr(inFile.rfind('/') + 1));
                                         }});
    for (const char* path : {"/bear/9", "/bear/none", "/bear/9"})
        loader.RegistDownloadUrl(server.Address(path));
    for (int i = 0; i < 3; ++i) {
        loader.StartDownload();
        FrameLoop::Steps(5);
    }
    EXPECT_EQ(saved, "9>9 none> > ");
    EXPECT_TRUE(Texture::FromBytes(*Disk::Read(Disk::CacheFolder() + "/stickers/9")));
}
