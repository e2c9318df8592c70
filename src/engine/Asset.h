#pragma once
#include "base/Fields.h"

/// A handle to something that is made once and shared: a picture, a sprite, a font, a clip, a sound. The
/// thing lives as long as anybody holds it. Using an empty handle throws, as with `Ref`.
///
/// A class T that has `static Asset<T> Load(std::string_view inPath)` and `Path()` can be a field: templates
/// name it by its path in the package.
template <class T> class Asset {
public:
    Asset() = default;
    Asset(std::nullptr_t) {}
    Asset(std::shared_ptr<T> inObject) : _object(std::move(inObject)) {}
    template <class... Args> static Asset Make(Args&&... inArgs)
    {
        return std::make_shared<T>(std::forward<Args>(inArgs)...);
    }

    T* Get() const { return _object.get(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!_object)
            throw NoneError(typeid(Asset).name());
        return *_object;
    }
    explicit operator bool() const { return bool(_object); }
    const std::shared_ptr<T>& Shared() const { return _object; }
    /// Nobody else holds it.
    bool IsLast() const { return _object.use_count() == 1; }

    friend bool operator==(const Asset&, const Asset&) = default;

private:
    std::shared_ptr<T> _object;
};

/// Where the assets that a file names are looked for before the package: the bundle that this file lies in.
class AssetSource {
public:
    template <class T> static Asset<T> Find(std::string_view inPath)
    {
        return CURRENT ? std::static_pointer_cast<T>(CURRENT->Find(TypeName<T>(), inPath)) : nullptr;
    }
    /// The same from the package, when the source has none.
    template <class T> static Asset<T> FindOrLoad(std::string_view inPath)
    {
        if (const Asset<T> found = Find<T>(inPath))
            return found;
        // A file of the package names only others of the package, also when a bundle asks for it.
        const Within package(nullptr);
        return T::Load(inPath);
    }
    /// A file of the source as it is; its text is empty when there is none.
    struct File {
        std::string text, place;
    };
    static File ReadFile(std::string_view inPath, std::string_view inExtension)
    {
        return CURRENT ? CURRENT->GetFile(inPath, inExtension) : File();
    }

    /// While it lives, files are read as those of this source; as the package's when it is none.
    class Within {
    public:
        explicit Within(AssetSource* inSource) : _before(std::exchange(CURRENT, inSource)) {}
        ~Within() { CURRENT = _before; }

    private:
        AssetSource* const _before;
    };

protected:
    ~AssetSource() = default;
    virtual std::shared_ptr<void> Find(std::string_view inType, std::string_view inPath) = 0;
    virtual File GetFile(std::string_view inPath, std::string_view inExtension) = 0;

private:
    static inline AssetSource* CURRENT = nullptr;
};

template <class T> struct TextForm<Asset<T>> {
    static bool Read(std::string_view inText, Asset<T>& outValue)
    {
        outValue = inText.empty() ? nullptr : AssetSource::FindOrLoad<T>(inText);
        return outValue || inText.empty();
    }
    static std::string Write(const Asset<T>& inValue) { return inValue ? std::string(inValue->Path()) : ""; }
};

/// What was loaded so far of one kind, by path and without regard to letter case. Keeps it, and remembers
/// what was missing or broken, so that this is reported once.
template <class T> class AssetShelf {
public:
    template <class F> Asset<T> Get(std::string_view inPath, F inLoad)
    {
        const std::string key = Text::ToLower(inPath);
        const auto known = _assets.find(key);
        return known != _assets.end() ? known->second : _assets[key] = inLoad();
    }

private:
    std::unordered_map<std::string, Asset<T>> _assets;
};
