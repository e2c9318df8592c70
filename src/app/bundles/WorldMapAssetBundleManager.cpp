#include "app/bundles/WorldMapAssetBundleManager.h"
#include "base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/Loading.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/MRVCommon.h"
#include <filesystem>

namespace fs = std::filesystem;

namespace {
/// What the content server answers in place of a bundle that it doesn't hand out.
constexpr std::string_view ACCESS_DENIED_KEY = "AccessDenied";

/// The same in every run and every version: the files of earlier starts are found by it.
std::string FileStem(const std::string& inUrl)
{
    uint32_t hash = 0;
    for (const char16_t unit : Text::ToUtf16(inUrl))
        hash = hash * 31 + unit;
    return std::to_string(int32_t(hash)) + ".";
}
} // namespace

// ---- The files

bool WorldMapAssetBundleManager::HasAssetBundle(const std::string& inUrl)
{
    std::error_code ignored;
    return fs::exists(GetFilePath(inUrl), ignored);
}

// The path comes from the server: whatever it is, the file lies directly in the cache folder.
std::string WorldMapAssetBundleManager::GetFilePath(const std::string& inUrl)
{
    const size_t end = inUrl.find_last_of("./");
    const bool hasExtension = end != std::string::npos && inUrl[end] == '.';
    return Disk::CacheFolder() + "/" + FileStem(inUrl) + (hasExtension ? inUrl.substr(end + 1) : "bundle");
}

void WorldMapAssetBundleManager::Download(Callback<bool> inCallback,
                                          Callback<uint64_t, float> inUpdateCallback,
                                          const std::string& inUrl)
{
    StartRoutine(Co_Download(std::move(inCallback), std::move(inUpdateCallback), inUrl));
}

Routine WorldMapAssetBundleManager::Co_Download(Callback<bool> inCallback,
                                                Callback<uint64_t, float> inUpdateCallback, std::string inUrl)
{
    const auto request =
        HttpRequest::Get(MRVCommon::cdnAssetbundlePath() + "/" + inUrl).UpTo(Bundle::LARGEST);
    while (!request.IsDone()) {
        inUpdateCallback(uint64_t(request.Body().size()), request.Progress());
        co_await NextFrame{};
    }
    const std::string& body = request.Body();
    inCallback(!body.empty() && request.Error().empty() &&
               body.find(ACCESS_DENIED_KEY) == std::string::npos && SaveFile(inUrl, body));
}

bool WorldMapAssetBundleManager::SaveFile(const std::string& inUrl, const std::string& inBytes)
{
    RemoveFiles(inUrl);
    if (!Bundle::OfBytes(inBytes, inUrl))
        return false;
    const bool isWritten = Disk::Write(GetFilePath(inUrl), inBytes);
    if (!isWritten)
        Log::Error(Text::Format("The bundle {0} can't be written", inUrl));
    return isWritten;
}

void WorldMapAssetBundleManager::RemoveFiles(const std::string& inUrl)
{
    const std::string stem = FileStem(inUrl);
    std::error_code ignored;
    for (const auto& file : fs::directory_iterator(Disk::CacheFolder(), ignored))
        if (file.path().filename().string().starts_with(stem))
            fs::remove(file, ignored);
}

// ---- What is in them

Asset<Bundle> WorldMapAssetBundleManager::LoadAssetBundle(const std::string& inUrl)
{
    const auto open = _assetBundles.find(inUrl);
    return open != _assetBundles.end() ? open->second : Keep(inUrl, Bundle::Open(GetFilePath(inUrl)));
}

// Somebody else may have opened the bundle meanwhile: then everybody uses the one that he opened.
Asset<Bundle> WorldMapAssetBundleManager::Keep(const std::string& inUrl, const Asset<Bundle>& inOpened)
{
    if (inOpened)
        return _assetBundles.try_emplace(inUrl, inOpened).first->second;
    if (HasAssetBundle(inUrl))
        RemoveFiles(inUrl);
    return nullptr;
}

AnyAsset WorldMapAssetBundleManager::GetObject(std::string_view inType, const std::string& inUrl,
                                               std::string_view inName)
{
    const auto bundle = LoadAssetBundle(inUrl);
    return bundle ? bundle->Get(inType, inName) : AnyAsset();
}

void WorldMapAssetBundleManager::LoadAllOfType(std::string_view inType, const std::string& inUrl)
{
    if (_assetBundles.contains(inUrl))
        return;
    if (const auto bundle = LoadAssetBundle(inUrl))
        bundle->All(inType);
    else
        Log::Error("Fail Load AssetBundle : " + inUrl);
}

void WorldMapAssetBundleManager::LoadAllAssets(const std::string& inUrl)
{
    if (const auto open = _assetBundles.find(inUrl); open != _assetBundles.end())
        open->second->All();
    else
        LoadAllOfType({}, inUrl);
}

void WorldMapAssetBundleManager::LoadAllAssetsAsync(Callback<> inCallback, const std::string& inUrl)
{
    StartRoutine(Co_LoadAllAssets(std::move(inCallback), "", inUrl));
}

Routine WorldMapAssetBundleManager::Co_LoadAllAssets(Callback<> inCallback, std::string inType,
                                                     std::string inUrl)
{
    if (!_assetBundles.contains(inUrl)) {
        auto opening = Bundle::OpenOverFrames(GetFilePath(inUrl));
        co_await NextFrame{};
        if (const auto bundle = Keep(inUrl, opening.Result())) {
            co_await NextFrame{};
            bundle->All(inType);
        } else {
            Log::Info(Text::Format("<color=#ffff00> [ASEET_BUNDLE] '{0}' is null. </color>", inUrl));
        }
    }
    inCallback();
}

void WorldMapAssetBundleManager::Clear()
{
    StopAllRoutines();
    _assetBundles.clear();
}

void WorldMapAssetBundleManager::OnDestroy()
{
    Clear();
    Singleton::OnDestroy();
}
