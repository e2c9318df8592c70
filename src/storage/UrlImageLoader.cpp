/*
 * Looks for a picture in memory, then on the disk, then on the network, and passes it to all who
 * asked for its address. GetImage lists the listener and picks the way; Co_Download works through
 * _urlRequestQueue one by one, Keep stores what came, and Deliver calls the listeners and forgets
 * them. Init has to come first, as it sets up _db, the record of the files. Failed addresses go
 * into _missingCachePool and are left alone for a while.
 */
#include "storage/UrlImageLoader.h"
#include "base/Log.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include "engine/files/Disk.h"
#include "foundation/GameServices.h"
#include "foundation/native/NetworkHelper.h"

namespace MRVFramework {
UrlImageLoader& UrlImageLoader::Instance()
{
    // If the object is gone, the next call makes a new loader, which needs an Init of its own.
    static Ref<UrlImageLoader> instance;
    if (!instance)
        instance = &Make("UrlImageLoader");
    return *instance;
}

UrlImageLoader& UrlImageLoader::Make(std::string_view inName)
{
    SceneObject& object = SceneObject::Create(inName);
    object.KeepAcrossScenes();
    return object.AddComponent<UrlImageLoader>();
}

void UrlImageLoader::Init(Settings inSettings)
{
    if (_db)
        return;
    _settings = std::move(inSettings);
    _timeNow = std::floor(DateTime::UtcNow().UnixMilliseconds());
    _db.emplace(Disk::CacheFolder() + _settings.folder, _settings.expiredTime, _settings.diskCapacity,
                _settings.fileName);
    // The list is a copy, so entries can be deleted on the way. File and entry go together, or the
    // file would lie there uncounted.
    for (const std::string& url : _db->GetWillDestroyList(_timeNow)) {
        std::remove(GetPathFromUrl(url).c_str());
        _db->DeleteResource(url);
    }
}

bool UrlImageLoader::ApplyMask(Texture& outPicture, const Texture& inMask)
{
    if (outPicture.Width() != inMask.Width() || outPicture.Height() != inMask.Height())
        return false;
    auto pixels = outPicture.Pixels();
    // A pixel has four bytes with alpha last, so this visits 3, 7, 11 and so on.
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = inMask.Pixels()[alpha];
    outPicture.SetPixels(std::move(pixels));
    return true;
}

std::string UrlImageLoader::GetPathFromUrl(std::string_view inUrl) const
{
    return Disk::CacheFolder() + _settings.folder + "/" + _settings.fileName(inUrl);
}

Asset<Sprite> UrlImageLoader::defaultSp() const
{
    return Sprite::Of(defaultTex(), Vec2(), 100);
}

void UrlImageLoader::GetImage(const std::string& inUrl, CompleteCallback inCallback, bool inWithDefaultFirst,
                              int inLimit, bool inWithMask)
{
    if (inWithDefaultFirst)
        inCallback(inUrl, defaultTex());
    if (!_db || inUrl.empty())
        return;
    // Listed before the search, because Deliver calls only those on the list. If the address is
    // queued already, that download serves this listener too.
    _listenerList[inUrl].Add(inCallback);
    const bool isMissing = IsMissing(inUrl);
    if (const Asset<Texture> texture = isMissing ? nullptr : Find(inUrl))
        Deliver(inUrl, texture);
    else if (!isMissing && (!_settings.asksForNetwork || NetworkHelper::IsOnline()))
        RegistDownloadUrl({inUrl, inWithMask}, inLimit);
    else
        inCallback(inUrl, nullptr);
}

bool UrlImageLoader::IsMissing(const std::string& inUrl) const
{
    const auto failed = _missingCachePool.find(inUrl);
    // Failed at 100 with a missingTime of 50, an address is refused up to and including 150. A
    // missingTime of 0 turns this off.
    return _settings.missingTime > 0 && failed != _missingCachePool.end() &&
           failed->second + _settings.missingTime >= Services.ServerNow();
}

// In memory or on the disk. A damaged file counts as none.
Asset<Texture> UrlImageLoader::Find(const std::string& inUrl)
{
    // Asked even when the picture is in memory, because asking counts as a use and renews the time
    // of the file.
    const auto file = _db->GetResourceFileName(inUrl, _timeNow);
    const auto pooled = _memoryCachePool.find(inUrl);
    if (pooled != _memoryCachePool.end() && !pooled->second->IsFree())
        return pooled->second;
    const auto bytes = file ? Disk::Read(GetPathFromUrl(inUrl)) : std::nullopt;
    const auto texture = bytes ? Texture::FromBytes(*bytes, *file) : nullptr;
    if (texture)
        Pool(inUrl, texture);
    return texture;
}

void UrlImageLoader::Pool(const std::string& inUrl, const Asset<Texture>& inTexture)
{
    // Nothing is dropped until the pool is full; then all go for which IsLast holds. The others
    // stay, so the pool can grow beyond its capacity.
    if (int(_memoryCachePool.size()) >= _settings.memoryCapacity)
        std::erase_if(_memoryCachePool, [](const auto& each) { return each.second.IsLast(); });
    _memoryCachePool[inUrl] = inTexture;
}

// An error of a listener must not hold up the downloads.
void UrlImageLoader::Deliver(const std::string& inUrl, const Asset<Texture>& inTexture)
{
    // The listeners leave the list before they are called. One that asks for the same address
    // again is thus listed anew, and none is called twice for one request.
    if (const auto listeners = _listenerList.extract(inUrl))
        FrameLoop::Guard([&] { listeners.mapped()(inUrl, inTexture); });
}

// ---- Downloads

void UrlImageLoader::RegistDownloadUrl(Request inRequest, int inLimit)
{
    auto& queue = _urlRequestQueue;
    if (std::ranges::find(queue, inRequest.url, &Request::url) != queue.end())
        return;
    Log::Warning("Download " + inRequest.url);
    // The first is on its way and doesn't count, nor may it be erased, as Co_Download will pop it.
    // With a limit of 2 and four in the queue, three wait, so the oldest of these goes before the
    // new one is added. A limit of 0 means none.
    if (inLimit > 0 && int(queue.size()) - 1 > inLimit)
        queue.erase(queue.begin() + 1);
    queue.push_back(std::move(inRequest));
    // A request stays in front until it is finished, so a size of 1 means that no routine is
    // running yet.
    if (queue.size() == 1)
        StartRoutine(Co_Download());
}

Routine UrlImageLoader::Co_Download()
{
    for (; !_urlRequestQueue.empty(); _urlRequestQueue.pop_front()) {
        // A copy, because RegistDownloadUrl may erase from the queue during the wait, which
        // invalidates references into it.
        const Request request = _urlRequestQueue.front();
        const auto answer = HttpRequest::Get(request.url);
        bool isInTime = false;
        co_await answer.Co_WaitPatiently(isInTime);
        Asset<Texture> texture;
        // An error of one must not hold up the others.
        if (isInTime)
            FrameLoop::Guard([&] { texture = Keep(request, answer); });
        // A failure calls nobody; its time is noted, so that IsMissing turns the address away for
        // a while.
        if (texture)
            Deliver(request.url, texture);
        else
            _missingCachePool[request.url] = Services.ServerNow();
    }
    // Once for the whole queue, not for each picture.
    _db->Save();
}

Asset<Texture> UrlImageLoader::Keep(const Request& inRequest, const HttpRequest& inAnswer)
{
    const bool isGood = inAnswer.Error().empty();
    auto texture = isGood ? Texture::FromBytes(inAnswer.Body(), inRequest.url) : nullptr;
    if (!texture)
        return nullptr;
    // Only a photo that the mask has changed is packed anew: that takes longer than a frame.
    const bool isMasked = inRequest.withMask && _settings.mask && ApplyMask(*texture, *_settings.mask);
    // Registered only when the file was written; otherwise the picture is kept in memory alone.
    if (Disk::Write(GetPathFromUrl(inRequest.url), isMasked ? texture->ToPng() : inAnswer.Body()))
        _db->RegistResource(inRequest.url, _timeNow);
    Pool(inRequest.url, texture);
    return texture;
}

void UrlImageLoader::OnQuit()
{
    // Pictures used since the last download have new times that are not in the index yet.
    if (_db)
        _db->Save();
}
} // namespace MRVFramework
