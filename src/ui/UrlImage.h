#pragma once
#include "engine/Component.h"
#include "engine/draw/Sprite.h"

/// Shows the picture of a web address, or one of the package, on the `Image` or `SpriteRenderer` beside it.
/// Without a picture it shows its default one, which is what the template has there unless it names another.
class UrlImage : public Component {
public:
    /// Called with true for the default picture that is seen meanwhile, and again with whether there is one
    /// of that address. Pictures of the package call nobody.
    void SetImage(const std::string& inUrl, Callback<bool> inFinishedCallback = {});
    /// Shows the default picture.
    void Reset();
    void ClearTexture() { Reset(); }

    void Fields(FieldList& f) override
    {
        f("mask", _mask)("default", _defaultSprite)("limit", _downloadLimit);
    }

protected:
    void OnCreate() override;

private:
    void TakeDefault();
    void UpdateUrlImage(const std::string& inUrl, const Asset<Texture>& inTexture);
    Asset<Sprite> GetMaskedSprite(const Asset<Sprite>& inPicture) const;
    void LinkSprite(const Asset<Sprite>& inSprite);

    /// Its alpha is given to pictures, which have to be of the same size.
    Asset<Sprite> _mask;
    Asset<Sprite> _defaultSprite;
    bool _hasDefault = false;
    /// How many pictures may wait for their download; 0 for any number.
    int _downloadLimit = 0;
    std::string _url;
    Callback<bool> _finishedCallback;
};
