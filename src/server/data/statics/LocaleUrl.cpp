#include "server/data/statics/LocaleUrl.h"
#include "engine/Device.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "foundation/helpers/ExtensionMethod.h"

namespace {
/// A copy with fewer is no good one.
constexpr size_t FEWEST_TEXTS = 11;

/// The texts that the package has for this device: the agreements are read before anything is downloaded.
std::string BuiltIn()
{
    return std::string_view(Device::Language()) == "Korean" ? "ko" : "en";
}

/// ".../locale/ja_12.json": "ja_12_json"
std::string GetFileName(const std::string& inUrl)
{
    constexpr std::string_view FOLDER = "locale/";
    const size_t place = inUrl.rfind(FOLDER);
    const std::string name = place == std::string::npos ? inUrl : inUrl.substr(place + FOLDER.size());
    return name.empty() ? BuiltIn() : Text::Replace(name, ".", "_");
}

/// Each language has its own: until the log-in, the address is still that of the language before.
std::string CacheFile(const std::string& inUrl)
{
    return Disk::CacheFolder() + "/" + ExtensionMethod::MD5(GetFileName(inUrl) + BuiltIn());
}

/// Nothing when there is none, or no good one.
Json ReadCopy(const std::string& inUrl)
{
    const auto bytes = Disk::Read(CacheFile(inUrl));
    const Json texts = bytes ? Json::FromBinary(*bytes, "The copy of the texts") : Json();
    return texts.Members().size() >= FEWEST_TEXTS ? texts : Json();
}

Json ReadBuiltIn(const std::string& inName)
{
    const auto text = Package::Read("Statics/" + inName, ".json");
    return text ? Json::Parse(*text, "Statics/" + inName) : Json();
}
} // namespace

const std::string& LocaleUrl::GetUrl() const
{
    const std::string_view language = Device::Language();
    return language == "Japanese"             ? ja
           : language == "ChineseSimplified"  ? zh_simp
           : language == "ChineseTraditional" ? zh_trad
                                              : ko;
}

bool LocaleUrl::IsLatestVersion() const
{
    return ReadCopy(GetUrl()).IsObject();
}

bool LocaleUrl::LoadFromLocal(const std::string& inUrl)
{
    const Json kept = ReadCopy(inUrl);
    const Json own = kept.IsObject() ? kept : ReadBuiltIn(GetFileName(inUrl));
    _texts = own.IsObject() ? own : ReadBuiltIn(BuiltIn());
    return own.IsObject();
}

void LocaleUrl::SetLocale(const std::string& inUrl, const std::string& inText)
{
    Json texts = Json::Parse(inText, inUrl);
    if (texts.IsArray()) {
        Json byKey = Json::Object();
        for (const Json& text : texts.Items())
            if (text.Has("key"))
                byKey.Set(text["key"].Text(), text["data"]);
        texts = std::move(byKey);
    }
    if (!texts.IsObject())
        return;
    _texts = std::move(texts);
    Disk::Write(CacheFile(inUrl), _texts.ToBinary());
}

std::optional<std::string> LocaleUrl::FindText(std::string_view inKey)
{
    const Json& text = _texts[inKey];
    return text.IsNothing() ? std::nullopt : std::optional(text.Text());
}
