#pragma once
#include "engine/Component.h"
#include <deque>

namespace MRVFramework {
/// Downloads pictures into a folder under their own names, one for each call.
class UrlAssetLoader : public Tracked {
public:
    /// The file is "" when there is no such picture, and the address too when there was nothing to do.
    using CompleteCallback = Callback<const std::string& /*url*/, const std::string& /*file*/>;
    /// The downloads end with the host.
    UrlAssetLoader(std::string inFolder, Ref<Component> inHost, CompleteCallback inCallback);

    void RegistDownloadUrl(const std::string& inUrl);
    void StartDownload();
    void Dispose() { _waiting.clear(); }

private:
    static Routine Co_Download(std::string inUrl, std::string inFile, CompleteCallback inCallback);

    const std::string _folder;
    const Ref<Component> _host;
    const CompleteCallback _callback;
    std::deque<std::string> _waiting;
};
} // namespace MRVFramework
