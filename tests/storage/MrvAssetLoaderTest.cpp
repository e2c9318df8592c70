#include "storage/MrvAssetLoader.h"
#include "engine/TestFrames.h"
#include "engine/draw/Texture.h"
#include "engine/files/Disk.h"
#include "engine/network/TestServer.h"

namespace {
class AssetLoader : public TestFrames {
protected:
    AssetLoader()
    {
        const std::string png = Texture::OfSize(1, 1)->ToPng();
        const std::pair<std::string, std::string> files[] = {{"a.png", png}, {"b.png", png}, {"c.png", png}};
        bundle = Bundle::Pack(files);
        for (const char* url : {"town", "shop"})
            Disk::Write(MrvAssetLoader::GetFilePath(url), bundle);
    }
    ~AssetLoader() override
    {
        for (const char* url : {"town", "shop"})
            std::remove(MrvAssetLoader::GetFilePath(url).c_str());
    }
    MrvAssetLoader::Loaded Note(std::string inName)
    {
        return {&object, [=, this](const AnyAsset& inAsset) {
                    heard += inName + (inAsset ? " " : "? ");
                    last = inAsset;
                }};
    }
    /// Whether the bundle is read anew for the next one who asks.
    bool IsClosed(const std::string& inUrl)
    {
        const AnyAsset before = last;
        loader.Get<Texture>(Note(""), inUrl, object, before.name);
        loader.Release(inUrl, object, last);
        return last.object != before.object;
    }

    std::string bundle, heard;
    AnyAsset last;
    MrvAssetLoader& loader = object.AddComponent<AssetbundleManager>();
    SceneObject &shop = SceneObject::Create("Shop", object), &map = SceneObject::Create("Map", object);
};
} // namespace

TEST_F(AssetLoader, ServesRequestsByTheirOrderAndEqualOnesAtOnce)
{
    loader.GetAsync<Texture>(Note("first"), "town", shop, "a", 0);
    loader.GetAsync<Texture>(Note("5"), "town", shop, "b", 5);
    loader.GetAsync<Texture>(Note("1"), "shop", shop, "a", 1);
    loader.GetAsync<Texture>(Note("3"), "town", shop, "c", 3);
    loader.GetAsync<Texture>(Note("too"), "town", map, "a", 9);
    loader.GetAsync<Texture>(Note("missing"), "town", map, "d", 9);
    loader.GetAsync<Texture>(Note("nowhere"), "moon", map, "a", 9);
    EXPECT_EQ(heard, "");
    for (int i = 0; i < 50 && !loader.isDone(); ++i)
        FrameLoop::Step();
    EXPECT_EQ(heard, "first too 1 3 5 missing? nowhere? ");
}

TEST_F(AssetLoader, KeepsABundleOpenAsLongAsItIsUsed)
{
    loader.Get<Texture>(Note("shop"), "town", shop, "a");
    loader.Get<Texture>(Note("map"), "town", map, "a");
    loader.Get<Texture>(Note("again"), "town", map, "a");
    EXPECT_EQ(heard, "shop map again ");
    loader.Release("town", map, last);
    shop.DestroyNow();
    FrameLoop::Steps(10);
    EXPECT_FALSE(IsClosed("town"));
    loader.Release(map);
    FrameLoop::Steps(10);
    EXPECT_TRUE(IsClosed("town"));
}

// Names of bundled assets go without regard to letter case, and a path counts by its last part.
TEST_F(AssetLoader, KnowsWhatAnObjectHasByTheNameItAskedFor)
{
    const HeardLog log;
    for (const char* name : {"A", "pictures/b", ""})
        loader.Get<Texture>(Note(name), "town", shop, name);
    EXPECT_EQ(heard, "A pictures/b ? ");
    EXPECT_TRUE(loader.GetCachedObject("town", shop, "Texture", "A"));
    EXPECT_TRUE(loader.GetCachedObject("town", shop, "Texture", "pictures/b"));
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"[Asset bundle load error]town's object name is null."});
}

TEST_F(AssetLoader, ReleasingABundleUnloadsItsAssetsAndNoOthers)
{
    loader.Get<Texture>(Note(""), "town", map, "a");
    const std::weak_ptr<void> ofTown = last.object;
    loader.Get<Texture>(Note(""), "shop", shop, "a");
    EXPECT_EQ(loader.GetCachedObject("shop", shop, "Texture", "a").object, last.object);
    loader.Release(shop);
    loader.Release("town");
    EXPECT_TRUE(ofTown.expired());
    EXPECT_FALSE(IsClosed("shop"));
}

TEST_F(AssetLoader, DownloadsOnceAndOnlyWhatIsABundle)
{
    HeardLog log;
    std::atomic<int> requests = 0;
    TestServer server(
        [&](const std::string&) { return TestServer::Ok(++requests == 1 ? "<html>" : bundle); });
    const std::string url = server.Address("/park");
    for (const bool isThere : {false, true, true}) {
        bool isDone = false;
        loader.Download({&object, [&] { isDone = true; }}, url);
        for (int i = 0; i < 20 && !isDone; ++i)
            FrameLoop::Step();
        EXPECT_EQ(MrvAssetLoader::HasAssetBundle(url), isThere);
    }
    EXPECT_EQ(requests, 2);
    Disk::Write(MrvAssetLoader::GetFilePath(url), bundle.substr(0, 50));
    loader.Get<Texture>(Note("damaged"), url, object, "a");
    EXPECT_EQ(heard, "damaged? ");
    EXPECT_FALSE(MrvAssetLoader::HasAssetBundle(url));
}
