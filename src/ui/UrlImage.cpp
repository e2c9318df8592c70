#include "ui/UrlImage.h"
#include "base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include "storage/UrlImageLoader.h"

COMPONENT(UrlImage);

void UrlImage::OnCreate()
{
    if (!_defaultSprite) {
        const auto renderer = GetComponent<SpriteRenderer>();
        _defaultSprite = renderer ? renderer->GetSprite() : GetComponent<Image>()->GetSprite();
    }
    _defaultSprite = GetMaskedSprite(_defaultSprite);
    Reset();
}

void UrlImage::Reset()
{
    _url.clear();
    LinkSprite(_defaultSprite);
}

void UrlImage::SetImage(const std::string& inUrl, Callback<bool> inFinishedCallback)
{
    Reset();
    if (inUrl.empty())
        return;
    if (!inUrl.starts_with("http"))
        return LinkSprite(GetMaskedSprite(Sprite::Load(inUrl)));
    _url = inUrl;
    _finishedCallback = std::move(inFinishedCallback);
    MRVFramework::UrlImageLoader::Instance().GetImage(inUrl, {this, &UrlImage::UpdateUrlImage}, true, 0,
                                                      true);
}

// An address that was asked for before may answer late.
void UrlImage::UpdateUrlImage(const std::string& inUrl, const Asset<Texture>& inTexture)
{
    if (inUrl != _url)
        return;
    LinkSprite(inTexture ? GetMaskedSprite(Sprite::Of(inTexture)) : _defaultSprite);
    _finishedCallback(bool(inTexture));
}

Asset<Sprite> UrlImage::GetMaskedSprite(const Asset<Sprite>& inPicture) const
{
    if (!_mask || !inPicture)
        return inPicture;
    const Rect &from = inPicture->Area(), &mask = _mask->Area();
    if (from.width != mask.width || from.height != mask.height) {
        Log::Warning("[UrlImage]텍스쳐 사이즈와 마스크 사이즈가 같지 않습니다!");
        return nullptr;
    }
    const auto masked = Texture::OfSize(int(from.width), int(from.height));
    auto pixels = masked->Pixels();
    const auto pixelOf = [](const Sprite& inSprite, int inX, int inY) {
        const Texture& texture = *inSprite.GetTexture();
        const int x = int(inSprite.Area().x) + inX, y = int(inSprite.Area().y) + inY;
        return &texture.Pixels()[size_t(y * texture.Width() + x) * 4];
    };
    uint8_t* to = pixels.data();
    for (int y = 0; y < masked->Height(); ++y)
        for (int x = 0; x < masked->Width(); ++x) {
            to = std::copy_n(pixelOf(*inPicture, x, y), 3, to);
            *to++ = pixelOf(*_mask, x, y)[3];
        }
    masked->SetPixels(std::move(pixels));
    return Sprite::Of(masked, {0.5f, 0.5f}, inPicture->PixelsPerUnit());
}

void UrlImage::LinkSprite(const Asset<Sprite>& inSprite)
{
    if (const auto image = GetComponent<Image>())
        image->SetSprite(inSprite);
    else
        GetComponent<SpriteRenderer>()->SetSprite(inSprite);
}
