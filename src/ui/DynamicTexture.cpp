/*
 * Keeps a list of free rectangles, at first the whole sheet, and cuts each new picture with its
 * border out of one of them. The pixels go into the shared texture, and a sprite of that area is
 * filed under the path for GetSprite. Space is not given back.
 */
#include "ui/DynamicTexture.h"

namespace MRVFramework {
// Members are built in the order of their declaration, which has to stay: the sheet needs the
// texture, and the free list the sheet.
DynamicTexture::DynamicTexture(int inWidth, int inHeight, int inBorder)
    : _border(inBorder), _texture(Texture::OfSize(inWidth, inHeight)),
      _sheet(Sprite::Of(_texture)), _free{_sheet->Area()}
{
}

Asset<Sprite> DynamicTexture::GetSprite(const std::string& inName) const
{
    const auto known = _dic.find(inName);
    return known == _dic.end() ? nullptr : known->second;
}

// The first free place that is large enough is cut twice, first along the side where more is left over.
void DynamicTexture::SetTexture(const Texture& inPicture)
{
    const float width = float(inPicture.Width() + 2 * _border),
                height = float(inPicture.Height() + 2 * _border);
    const auto place = std::ranges::find_if(
        _free, [=](const Rect& each) { return each.width >= width && each.height >= height; });
    if (_dic.contains(inPicture.Path()) || place == _free.end())
        return;
    // Taken as a copy, because the erase below invalidates the place.
    const auto [x, y, allWidth, allHeight] = *place;
    const float beside = allWidth - width, above = allHeight - height;
    const bool isWide = beside > above;
    // With its border, a picture of 30 by 60 in a free 100 by 100 leaves 70 beside and 40 above:
    // the rests are 30 by 40 above it and 70 by 100 beside it.
    const Rect rests[] = {isWide ? Rect{x, y + height, width, above} : Rect{x + width, y, beside, height},
                          isWide ? Rect{x + width, y, beside, allHeight}
                                 : Rect{x, y + height, allWidth, above}};
    _free.insert(_free.erase(place), std::begin(rests), std::end(rests));

    auto pixels = _texture->Pixels();
    const size_t row = size_t(inPicture.Width()) * 4;
    for (int line = 0; line < inPicture.Height(); ++line)
        std::copy_n(inPicture.Pixels().begin() + line * row, row,
                    pixels.begin() + ((int(y) + _border + line) * _texture->Width() + int(x) + _border) * 4);
    _texture->SetPixels(std::move(pixels));
    _dic[inPicture.Path()] = Sprite::Of(_texture, {x, y, width, height});
}
} // namespace MRVFramework
