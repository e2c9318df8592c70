#include "base/Kept.h"
#include "base/Lists.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/network/TestServer.h"
#include "tools/upload/AssetBundleUploader.h"
#include <csignal>
#include <filesystem>
#include <sys/prctl.h>
#include <sys/wait.h>

using namespace AWSUploader;
using Keys = AssetBundleUploader::Keys;
namespace fs = std::filesystem;

namespace {
/// A real storage with the bucket "game", in a process of its own.
class Storage {
public:
    explicit Storage(const std::string& inFolder)
    {
        fs::create_directories(inFolder);
        int output[2];
        EXPECT_EQ(pipe(output), 0);
        if ((_process = fork()) == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(output[1], STDOUT_FILENO);
            execl(SOURCE_FOLDER "/scripts/s3/start", SOURCE_FOLDER "/scripts/s3/start", inFolder.c_str(),
                  "game", nullptr);
            _exit(1);
        }
        close(output[1]);
        _output = fdopen(output[0], "r");
        int port = 0;
        EXPECT_EQ(fscanf(_output, " S3rver listening on 127.0.0.1:%d", &port), 1) << "It doesn't start.";
        StorageSettings::Instance().address = Text::Format("http://127.0.0.1:{0}", port);
    }
    ~Storage()
    {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        fclose(_output);
    }

private:
    pid_t _process;
    FILE* _output;
};

class Uploader : public TestFrames {
protected:
    Uploader()
    {
        uploader.InitSettings({ERegionEndpoint::USEast1, "S3RVER", "S3RVER", "game", "dev"},
                              {ERegionEndpoint::USEast1, "a secret", "A_STRANGER", "game", "live"}, "built");
    }

    void Build(const std::string& inKey, std::string_view inManifest)
    {
        Disk::Write(BUILT / inKey, "bytes of " + inKey);
        Disk::Write(BUILT / (inKey + ".manifest"), inManifest);
    }
    /// The new bundles and the changed ones.
    using Differing = std::optional<std::pair<Keys, Keys>>;
    Differing Compare(const std::string& inDeploy = "DEV")
    {
        Differing found;
        uploader.Sync("aos", inDeploy, {&uploader, [&](auto& inNew, auto& inChanged) {
                                            found = {inNew, inChanged};
                                        }});
        while (uploader.IsLoading())
            FrameLoop::Step();
        return found;
    }
    bool Upload(const Keys& inKeys)
    {
        std::optional<bool> answer;
        uploader.ApplyModifiedAssets({&uploader, [&](bool inIsDone) { answer = inIsDone; }}, inKeys);
        while (!answer)
            FrameLoop::Step();
        return *answer;
    }
    static std::string Wait(const HttpRequest& inRequest)
    {
        while (!inRequest.IsDone())
            FrameLoop::Step();
        return inRequest.Body();
    }

    const fs::path HOME = fs::path(Disk::DataFolder()).parent_path(), BUILT = HOME / "built/aos";
    const Kept<StorageSettings> _settings{StorageSettings::Instance()};
    AssetBundleUploader& uploader = object.AddComponent<AssetBundleUploader>();
    HeardLog log;
};
} // namespace

TEST_F(Uploader, OurBundlesGoUpOnce)
{
    const Storage storage(HOME / "storage");
    Keys ours;
    fs::create_directories(BUILT);
    for (const std::string& path : Package::List("served/assetbundles/aos", ".bundle")) {
        const fs::path file = Package::PlaceOf(path, ".bundle");
        ours.push_back(file.filename());
        fs::copy(file, BUILT);
        fs::copy(file.string() + ".manifest", BUILT);
    }
    ASSERT_FALSE(ours.empty());

    EXPECT_EQ(Compare(), Differing({ours, {}}));
    EXPECT_TRUE(Upload(ours));
    EXPECT_EQ(Compare(), Differing({{}, {}}));
    for (const std::string& key : ours)
        EXPECT_TRUE(Wait(HttpRequest::Get(StorageSettings::Instance().address + "/game/dev/aos/" + key)) ==
                    Disk::Read(BUILT / key))
            << key;
    EXPECT_EQ(log.Troubles(), Keys());

    Build("odd/a b+가", "Version: 0\r\nCRC: 1\r\n");
    Build("unsure", "no checksum");
    EXPECT_TRUE(Upload({"odd/a b+가", "unsure"}));
    EXPECT_EQ(Compare(), Differing({{}, {}}));
    Build("odd/a b+가", "CRC: 2");
    Build("unsure", "CRC: 3");
    EXPECT_EQ(Compare(), Differing({{"unsure"}, {"odd/a b+가"}}));

    // The storage doesn't know the live account.
    EXPECT_EQ(Compare("LIVE"), std::nullopt);
    EXPECT_FALSE(Upload({"unsure"}));
    ASSERT_EQ(log.Troubles().size(), 2u);
    EXPECT_EQ(log.Troubles()[1], "The storage has failed at live/aos/unsure: 403 Forbidden");
}

TEST_F(Uploader, SendsAManifestOnlyAfterItsBundleHasArrived)
{
    Keys requests;
    TestServer server([&](const std::string& inRequest) {
        requests.push_back(inRequest.substr(0, inRequest.find(" HTTP")));
        if (requests.back() == "PUT /game/dev/aos/b")
            return std::string("HTTP/1.1 507 Full\r\nContent-Length: 0\r\n\r\n");
        return TestServer::Ok("<ListBucketResult/>", "Connection: close\r\n");
    });
    StorageSettings::Instance().address = server.Address("");
    Build("a", "CRC: 1");
    Build("b", "CRC: 2");

    EXPECT_EQ(Compare("STAGE"), std::nullopt);
    uploader.Sync("aos", "DEV");
    EXPECT_FALSE(Upload({"a"})) << "during a comparison";
    EXPECT_EQ(Compare(), std::nullopt) << "during another one";
    EXPECT_FALSE(Upload({"a", "missing"}));
    EXPECT_FALSE(Upload({"a", "b"}));
    EXPECT_NE(server.LastRequest().find("x-amz-acl: public-read"), std::string::npos);
    server.Stop();
    EXPECT_EQ(requests, (Keys{"GET /game/?prefix=dev%2Faos%2F", "PUT /game/dev/aos/a",
                              "PUT /game/dev/aos/a.manifest", "PUT /game/dev/aos/b"}));
    EXPECT_EQ(log.Troubles().size(), 3u);
    EXPECT_FALSE(Lists::Has(log.Lines(), "Apply Complete!"));
}

// The storage of the first test takes any signature. These are the examples of S3's own documentation.
TEST_F(Uploader, SignsAsThePublishedExamplesDo)
{
    TestServer server(TestServer::Ok("", "Connection: close\r\n"));
    StorageSettings::Instance().address = server.Address("");
    const S3Client client("AKIAIOSFODNN7EXAMPLE", "wJalrXUtnFEMI/K7MDENG/bPxRfiCYEXAMPLEKEY", "us-east-1");
    const struct {
        const char* path;
        HttpRequest::Headers headers;
        std::optional<std::string> bytes;
        const char* signature;
    } EXAMPLES[] = {
        {"/test.txt",
         {{"Range", "bytes=0-9"}},
         {},
         "f0e8bdb87c964420e857bd35b5d6ed310bd44f0170aba48dd91039c6036bdb41"},
        {"/?max-keys=2&prefix=J", {}, {}, "34b48302e7b5fa45bde8084f4b7868a86f0a534bc59db6670ed5711ef69dc6f7"},
        {"/test%24file.text",
         {{"Date", "Fri, 24 May 2013 00:00:00 GMT"}, {"x-amz-storage-class", "REDUCED_REDUNDANCY"}},
         "Welcome to Amazon S3.",
         "98ad721746da40c64f1a55b78f14c238d841ea1380cd77a1b5971af0ece108bd"},
    };
    for (auto [path, headers, bytes, signature] : EXAMPLES) {
        headers.insert(headers.end(),
                       {{"Host", "examplebucket.s3.amazonaws.com"}, {"X-Amz-Date", "20130524T000000Z"}});
        Wait(client.Send(path, headers, bytes));
        EXPECT_NE(server.LastRequest().find(signature), std::string::npos) << server.LastRequest();
    }
}
