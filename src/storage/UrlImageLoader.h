#pragma once
#include "base/Event.h"
#include "engine/Component.h"
#include "engine/draw/Sprite.h"
#include "engine/network/HttpRequest.h"
#include "storage/UrlImageDataBase.h"
#include <deque>

namespace MRVFramework {
/// Pictures by their web address: from memory, from the disk, or downloaded one after the other. What is
/// shown stays in memory, and some of the others.
class UrlImageLoader : public Component {
public:
    /// None when there is no such picture, at least for now.
    using CompleteCallback = Callback<const std::string& /*url*/, const Asset<Texture>&>;

    /// The game's own.
    static UrlImageLoader& Instance();
    /// One for other pictures, on an object that is kept across scenes.
    static UrlImageLoader& Make(std::string_view inName);

    struct Settings {
        /// Its alpha is given to photos of the same size.
        Asset<Texture> mask = Sprite::Load("ImageLoader/photo_mask")->Cut();
        /// Shown while the picture is on its way.
        Asset<Texture> defaultTex = Sprite::Load("ImageLoader/photo_default")->Cut();
        /// Milliseconds that an unused picture stays on the disk, and that a failed address is left alone.
        double expiredTime = 604'800'000, missingTime = 6'000'000;
        /// Pictures in memory and on the disk.
        int memoryCapacity = 50, diskCapacity = 300;
        /// Below the cache folder, with a "/" before it. No two loaders share one.
        std::string folder;
        UrlImageDataBase::NameRule fileName = UrlImageDataBase::FileName;
        /// Whether it asks the device for a network before it tries.
        bool asksForNetwork = true;
    };
    /// Once, at the start of the game: `Init({})`. Until then there are no pictures.
    void Init(Settings inSettings);

    /// Calls back when the picture is there: perhaps at once, and never for a download that fails. inLimit is
    /// how many others may wait for their download; the oldest of more gives up.
    void GetImage(const std::string& inUrl, CompleteCallback inCallback, bool inWithDefaultFirst = false,
                  int inLimit = 0, bool inWithMask = false);

    /// Gives the picture the alpha of the mask. False, and nothing changes, when they differ in size.
    static bool ApplyMask(Texture& outPicture, const Texture& inMask);

    /// The file that keeps the picture.
    std::string GetPathFromUrl(std::string_view inUrl) const;
    const Asset<Texture>& defaultTex() const { return _settings.defaultTex; }
    Asset<Sprite> defaultSp() const;

protected:
    void OnQuit() override;

private:
    struct Request {
        std::string url;
        bool withMask;
    };
    Asset<Texture> Find(const std::string& inUrl);
    bool IsMissing(const std::string& inUrl) const;
    void RegistDownloadUrl(Request inRequest, int inLimit);
    Routine Co_Download();
    Asset<Texture> Keep(const Request& inRequest, const HttpRequest& inAnswer);
    void Pool(const std::string& inUrl, const Asset<Texture>& inTexture);
    void Deliver(const std::string& inUrl, const Asset<Texture>& inTexture);

    Settings _settings;
    std::optional<UrlImageDataBase> _db;
    /// When the game was started: all pictures of a run are equally old.
    double _timeNow = 0;
    std::map<std::string, Asset<Texture>> _memoryCachePool;
    /// When each address failed.
    std::map<std::string, double> _missingCachePool;
    std::map<std::string, Event<const std::string&, const Asset<Texture>&>> _listenerList;
    /// The first is on its way.
    std::deque<Request> _urlRequestQueue;
};
} // namespace MRVFramework
