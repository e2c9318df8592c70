/*
 * Downloads queued pictures and keeps them as PNG files in one folder. RegistDownloadUrl only
 * fills the queue; each StartDownload takes one address from its front and runs it as a routine of
 * the host, and the callback tells the outcome.
 */
#include "storage/UrlAssetLoader.h"
#include "base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/files/Disk.h"
#include "engine/network/HttpRequest.h"

namespace MRVFramework {
UrlAssetLoader::UrlAssetLoader(std::string inFolder, Ref<Component> inHost, CompleteCallback inCallback)
    : _folder(std::move(inFolder)), _host(inHost), _callback(std::move(inCallback))
{
}

void UrlAssetLoader::RegistDownloadUrl(const std::string& inUrl)
{
    // An address can be queued again once StartDownload has taken it.
    if (std::ranges::find(_waiting, inUrl) == _waiting.end())
        _waiting.push_back(inUrl);
}

void UrlAssetLoader::StartDownload()
{
    if (!_host || _waiting.empty())
        return _callback ? _callback("", "") : Log::Error("[UrlAssetLoader] not asigned completeCallback.");
    const std::string url = std::move(_waiting.front());
    _waiting.pop_front();
    // The file is named by what follows the last slash: "shop/banner/event.png" gives "event.png".
    // The static routine gets copies, so it doesn't need this loader to live on.
    _host->StartRoutine(Co_Download(url, _folder + "/" + url.substr(url.rfind('/') + 1), _callback));
}

Routine UrlAssetLoader::Co_Download(std::string inUrl, std::string inFile, CompleteCallback inCallback)
{
    const auto answer = HttpRequest::Get(inUrl);
    co_await answer;
    const auto picture = answer.Error().empty() ? Texture::FromBytes(answer.Body(), inUrl) : nullptr;
    const bool isKept = picture && Disk::Write(inFile, picture->ToPng());
    inCallback(inUrl, isKept ? inFile : "");
}
} // namespace MRVFramework
