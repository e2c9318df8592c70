#include "engine/files/Bundle.h"
#include "base/Log.h"
#include "engine/files/BundledType.h"
#include "engine/files/Disk.h"
#include "engine/files/Loading.h"
#include <zlib.h>

// The first line of a bundle: "bundle 1 " and the CRC-32 of all that follows it. Then a line for each file,
// its size and its path; an empty line; and the files' bytes, one after the other.
namespace {
constexpr std::string_view FIRST_WORDS = "bundle 1 ";
constexpr size_t FIRST_LINE = FIRST_WORDS.size() + 9;

std::string FirstLine(std::string_view inRest)
{
    char line[FIRST_LINE + 1];
    const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(inRest.data()), inRest.size());
    std::snprintf(line, sizeof line, "%s%08lx\n", FIRST_WORDS.data(), sum);
    return line;
}

std::string_view LastPart(std::string_view inPath)
{
    return inPath.substr(inPath.rfind('/') + 1);
}
} // namespace

std::string Bundle::Pack(std::span<const std::pair<std::string, std::string>> inFiles)
{
    std::string rest, bytes;
    for (const auto& [path, file] : inFiles) {
        rest += Text::Format("{0} {1}\n", file.size(), path);
        bytes += file;
    }
    rest += "\n" + bytes;
    return FirstLine(rest) + rest;
}

Asset<Bundle> Bundle::Open(const std::string& inFile)
{
    auto bytes = Disk::Read(inFile);
    return bytes ? OfBytes(std::move(*bytes), inFile) : nullptr;
}

Loading<Asset<Bundle>> Bundle::OpenOverFrames(const std::string& inFile)
{
    const auto opened = std::make_shared<Asset<Bundle>>();
    return Loading<Asset<Bundle>>([=] { return *opened; }, [=] { *opened = Open(inFile); });
}

Asset<Bundle> Bundle::OfBytes(std::string inBytes, std::string_view inSource)
{
    auto bundle = Asset<Bundle>::Make(std::move(inBytes), inSource);
    if (bundle->ReadDirectory())
        return bundle;
    Log::Error(Text::Format("{0} is no bundle, or a damaged one", inSource));
    return nullptr;
}

bool Bundle::ReadDirectory()
{
    std::string_view left = _bytes;
    if (left.size() < FIRST_LINE || left.substr(0, FIRST_LINE) != FirstLine(left.substr(FIRST_LINE)))
        return false;
    left.remove_prefix(FIRST_LINE);
    std::vector<size_t> sizes;
    while (!left.starts_with('\n')) {
        const std::string_view line = left.substr(0, left.find('\n'));
        const size_t blank = std::min(line.find(' '), line.size());
        const size_t dot = std::max(line.rfind('.'), blank);
        const auto size = Text::ToLong(line.substr(0, blank));
        if (!size || dot == line.npos || line.size() == left.size())
            return false;
        sizes.push_back(size_t(*size));
        _files.push_back(
            {std::string(line.substr(blank + 1, dot - blank - 1)), std::string(line.substr(dot))});
        left.remove_prefix(line.size() + 1);
    }
    left.remove_prefix(1);
    for (size_t i = 0; i < sizes.size(); ++i) {
        if (sizes[i] > left.size())
            return false;
        _files[i].bytes = left.substr(0, sizes[i]);
        left.remove_prefix(sizes[i]);
    }
    return true;
}

const std::vector<AnyAsset>& Bundle::Read(Packed& inFile, const BundledType& inType)
{
    if (!std::exchange(inFile.isRead, true)) {
        const AssetSource::Within within(this);
        inFile.assets = inType.read({*this, LastPart(inFile.path), inFile.bytes, PlaceOf(inFile)});
    }
    return inFile.assets;
}

std::string Bundle::PlaceOf(const Packed& inFile) const
{
    return Text::Format("{0}:{1}{2}", _source, inFile.path, inFile.extension);
}

AssetSource::File Bundle::GetFile(std::string_view inPath, std::string_view inExtension)
{
    for (const Packed& file : _files)
        if (file.extension == inExtension && Text::EqualsIgnoringCase(LastPart(file.path), LastPart(inPath)))
            return {std::string(file.bytes), PlaceOf(file)};
    return {};
}

AnyAsset Bundle::Get(std::string_view inType, std::string_view inName)
{
    const std::string_view name = LastPart(inName);
    for (const BundledType* type : BundledType::Known())
        for (Packed& file : _files) {
            if (type->name != inType || type->extension != file.extension ||
                (!type->isList && !Text::EqualsIgnoringCase(LastPart(file.path), name)))
                continue;
            for (const AnyAsset& asset : Read(file, *type))
                if (Text::EqualsIgnoringCase(asset.name, name))
                    return asset;
        }
    return {};
}

std::vector<AnyAsset> Bundle::All(std::string_view inType)
{
    std::vector<AnyAsset> all;
    for (const BundledType* type : BundledType::Known())
        for (Packed& file : _files)
            if (type->extension == file.extension && (inType.empty() || type->name == inType)) {
                const auto& assets = Read(file, *type);
                all.insert(all.end(), assets.begin(), assets.end());
            }
    return all;
}
