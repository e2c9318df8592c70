#include "crosspromo/UrlImageLoader.h"

namespace CrossPromotion {
MRVFramework::UrlImageLoader& UrlImageLoader::it()
{
    static Ref<MRVFramework::UrlImageLoader> loader;
    if (!loader)
        loader = &MRVFramework::UrlImageLoader::Make("XPromoUrlImageLoader");
    return *loader;
}

// Only the title starts the service that knows about the network, and other scenes come here too.
void UrlImageLoader::Init()
{
    it().Init({.mask = nullptr,
               .defaultTex = nullptr,
               .missingTime = 0,
               .memoryCapacity = 150,
               .diskCapacity = 350,
               .folder = "/XPromo",
               .fileName = GetFileNameFromUrl,
               .asksForNetwork = false});
}

std::string UrlImageLoader::GetFileNameFromUrl(std::string_view inUrl)
{
    const auto parts = Text::Split(inUrl, '/');
    return parts.back() + (parts.size() > 3 ? parts[parts.size() - 2] : "") + ".bytes";
}
} // namespace CrossPromotion
