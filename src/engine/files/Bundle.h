#pragma once
#include "base/TypeName.h"
#include "engine/Asset.h"

template <class T> class Loading;

/// An asset whose type is known only while the game runs.
struct AnyAsset {
    /// "Sprite"
    std::string type;
    std::string name;
    std::shared_ptr<void> object;

    AnyAsset() = default;
    template <class T>
    AnyAsset(std::string_view inName, const Asset<T>& inAsset)
        : type(TypeName<T>()), name(inName), object(inAsset.Shared())
    {
    }
    explicit operator bool() const { return bool(object); }
    /// None when it is of another type.
    template <class T> Asset<T> As() const
    {
        return type == TypeName<T>() ? Asset<T>(std::static_pointer_cast<T>(object)) : nullptr;
    }
};

/// Assets packed into one file, which the game downloads and opens while it runs. What was read from a bundle
/// goes with it, unless somebody still holds it.
class Bundle final : public AssetSource {
public:
    /// None when there is no such file, and when it is damaged, which is reported. Any thread may do it.
    static Asset<Bundle> Open(const std::string& inFile);
    /// The same over frames: the file is read and checked beside the game.
    static Loading<Asset<Bundle>> OpenOverFrames(const std::string& inFile);
    /// Bytes, for its download. The largest of ours has 6 million.
    static constexpr size_t LARGEST = 200'000'000;
    static Asset<Bundle> OfBytes(std::string inBytes, std::string_view inSource);
    /// The bytes of a bundle with these files, each by its path, extension included.
    static std::string Pack(std::span<const std::pair<std::string, std::string>> inFiles);

    /// None when there is none of that type and name. A path names the asset by its last part.
    template <class T> Asset<T> Get(std::string_view inName)
    {
        return Get(TypeName<T>(), inName).template As<T>();
    }
    AnyAsset Get(std::string_view inType, std::string_view inName);
    /// Those of one type, or of all types.
    std::vector<AnyAsset> All(std::string_view inType = {});

    Bundle(std::string inBytes, std::string_view inSource) : _source(inSource), _bytes(std::move(inBytes)) {}
    Bundle(const Bundle&) = delete;

private:
    struct Packed {
        std::string path, extension;
        std::string_view bytes;
        bool isRead = false;
        std::vector<AnyAsset> assets;
    };

    std::shared_ptr<void> Find(std::string_view inType, std::string_view inPath) override
    {
        return Get(inType, inPath).object;
    }
    AssetSource::File GetFile(std::string_view inPath, std::string_view inExtension) override;
    bool ReadDirectory();
    std::string PlaceOf(const Packed& inFile) const;
    const std::vector<AnyAsset>& Read(Packed& inFile, const struct BundledType& inType);

    std::string _source, _bytes;
    std::vector<Packed> _files;
};
