#pragma once
#include "engine/files/Bundle.h"

/// A file of a bundle, about to become an asset.
struct BundledFile {
    Bundle& bundle;
    /// Its last part, without extension.
    std::string_view name;
    std::string_view bytes;
    /// For messages.
    std::string place;
};

/// How the assets of a type are read from the files of a bundle. The layer that the type belongs to says it
/// once, in a source file:
///
///     static const BundledType TEXTURES(".png", [](const BundledFile& inFile) {
///         return Texture::FromBytes(inFile.bytes, inFile.place);
///     });
///
/// One asset has the name of its file. A file may also give a list of assets with names of their own: the
/// sprites of a sheet.
struct BundledType {
    template <class F> BundledType(std::string_view inExtension, F inRead) : extension(inExtension)
    {
        Take(inRead, static_cast<std::invoke_result_t<F, const BundledFile&>*>(nullptr));
        Known().push_back(this);
    }
    BundledType(const BundledType&) = delete;

    static std::vector<const BundledType*>& Known()
    {
        static std::vector<const BundledType*> known;
        return known;
    }

    std::string extension, name;
    bool isList = false;
    std::function<std::vector<AnyAsset>(const BundledFile&)> read;

private:
    template <class F, class T> void Take(F inRead, Asset<T>*)
    {
        name = TypeName<T>();
        read = [=](const BundledFile& inFile) -> std::vector<AnyAsset> {
            if (const Asset<T> asset = inRead(inFile))
                return {AnyAsset(inFile.name, asset)};
            return {};
        };
    }
    template <class F, class T> void Take(F inRead, std::vector<Asset<T>>*)
    {
        name = TypeName<T>();
        isList = true;
        read = [=](const BundledFile& inFile) {
            std::vector<AnyAsset> assets;
            for (const Asset<T>& asset : inRead(inFile))
                assets.emplace_back(asset->Name(), asset);
            return assets;
        };
    }
};
