#include "ui/UrlImage.h"
#include "base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include "storage/UrlImageLoader.h"

using MRVFramework::UrlImageLoader;

COMPONENT(UrlImage);

void UrlImage::OnCreate()
{
    if (!_hasDefault)
        Reset();
}

// Somebody may want a picture before its place is seen first.
void UrlImage::TakeDefault()
{
    if (std::exchange(_hasDefault, true))
        return;
    if (!_defaultSprite) {
        const auto renderer = GetComponent<SpriteRenderer>();
        _defaultSprite = renderer ? renderer->GetSprite() : GetComponent<Image>()->GetSprite();
    }
    _defaultSprite = GetMaskedSprite(_defaultSprite);
}

void UrlImage::Reset()
{
    TakeDefault();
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
    UrlImageLoader::Instance().GetImage(inUrl, {this, &UrlImage::UpdateUrlImage}, true, _downloadLimit, true);
}

// An address that was asked for before may answer late.
void UrlImage::UpdateUrlImage(const std::string& inUrl, const Asset<Texture>& inTexture)
{
    if (inUrl != _url)
        return;
    LinkSprite(GetMaskedSprite(inTexture ? Sprite::Of(inTexture) : nullptr));
    _finishedCallback(bool(inTexture));
}

Asset<Sprite> UrlImage::GetMaskedSprite(const Asset<Sprite>& inPicture) const
{
    if (!inPicture)
        return _defaultSprite;
    if (!_mask)
        return inPicture;
    const auto picture = inPicture->Cut();
    if (UrlImageLoader::ApplyMask(*picture, *_mask->Cut()))
        return Sprite::Of(picture, {0.5f, 0.5f}, inPicture->PixelsPerUnit());
    Log::Warning("[UrlImage]텍스쳐 사이즈와 마스크 사이즈가 같지 않습니다!");
    return nullptr;
}

void UrlImage::LinkSprite(const Asset<Sprite>& inSprite)
{
    if (const auto image = GetComponent<Image>())
        image->SetSprite(inSprite);
    else
        GetComponent<SpriteRenderer>()->SetSprite(inSprite);
}
