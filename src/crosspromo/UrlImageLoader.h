#pragma once
#include "storage/UrlImageLoader.h"

/// The banners and icons of the other games, kept apart from the game's own pictures.
namespace CrossPromotion::UrlImageLoader {
MRVFramework::UrlImageLoader& it();
/// Only the first call counts.
void Init();
/// "https://shop/banner/01.png": "01.pngbanner.bytes"
std::string GetFileNameFromUrl(std::string_view inUrl);
} // namespace CrossPromotion::UrlImageLoader
