#include "server/data/statics/Statics.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"

namespace {
constexpr const char* NAME = "Statics";
/// Asks the server for all tables.
constexpr const char* NO_VERSIONS = R"({"0":0})";

struct KnownTable {
    std::string_view name;
    /// Gives the table that was there before.
    std::shared_ptr<const void> (*replace)(Statics& ioStatics, const Json& inRows);
};
template <auto TABLE> constexpr KnownTable Known(std::string_view inName)
{
    return {inName, [](Statics& ioStatics, const Json& inRows) -> std::shared_ptr<const void> {
                auto& table = ioStatics.*TABLE;
                const auto before = std::make_shared<std::remove_cvref_t<decltype(table)>>(std::move(table));
                table.Fill(inRows);
                return before;
            }};
}
constexpr KnownTable TABLES[] = {
    Known<&Statics::systems>("systems"),
    Known<&Statics::data_url>("data_url"),
    Known<&Statics::mission>("mission"),
    Known<&Statics::character>("character"),
    Known<&Statics::world_structure>("world_structure"),
    Known<&Statics::world_structure_skin>("world_structure_skin"),
    Known<&Statics::stage>("stage"),
    Known<&Statics::assetbundle_url>("assetbundle_url"),
    Known<&Statics::notice>("notice"),
    Known<&Statics::item>("item"),
    Known<&Statics::events>("events"),
    Known<&Statics::permanent_event>("permanent_event"),
    Known<&Statics::event_gifts>("event_gifts"),
    Known<&Statics::message>("message"),
    Known<&Statics::maintenance>("maintenance"),
    Known<&Statics::vesko_level_mrv>("vesko_level_mrv"),
    Known<&Statics::vesko_mrv>("vesko_mrv"),
    Known<&Statics::vesko_type_mrv>("vesko_type_mrv"),
    Known<&Statics::web_image_url>("web_image_url"),
    Known<&Statics::error_msgs>("error_msgs"),
    Known<&Statics::invite_reward>("invite_reward"),
    Known<&Statics::roulette_reward>("roulette_reward"),
    Known<&Statics::special_offer_mrv>("special_offer_mrv"),
    Known<&Statics::worldmap_banner>("worldmap_banner"),
    Known<&Statics::item_package>("item_package"),
    Known<&Statics::payment>("payment"),
    Known<&Statics::fail_item_offer>("fail_item_offer"),
    Known<&Statics::special_shop_mrv>("special_shop_mrv"),
    Known<&Statics::event_msg>("event_msg"),
    Known<&Statics::cash_item>("cash_item"),
    Known<&Statics::setting_creator>("setting_creator"),
};

/// The device's copy, or else that of the package.
Json LoadFromLocal()
{
    Worker::Finish();
    if (const auto bytes = Disk::Read(Statics::CacheFile()))
        if (const Json copy = Json::FromBinary(*bytes, "The copy of the tables"); copy.IsObject())
            return copy;
    const auto text = Package::Read("Statics/Statics", ".json");
    return text ? Json::Parse(*text, "Statics/Statics.json") : Json();
}
} // namespace

Statics& Statics::Instance()
{
    static Statics instance;
    return instance;
}

Statics::Statics()
{
    AnswerServices();
}

Statics::~Statics() = default;

void Statics::AnswerServices()
{
    Services.SystemValue = [this](std::string_view inKey) -> std::optional<std::string> {
        const ServerStatics::Systems* setting = systems.Find(inKey);
        return setting ? std::optional(setting->value) : std::nullopt;
    };
    Services.ItemOf = [this](int inId) -> std::optional<GameServices::Item> {
        const ServerStatics::Item* row = item.Find(inId);
        return row ? std::optional(GameServices::Item{row->name, row->desc, row->value}) : std::nullopt;
    };
    Services.LocaleText = [](std::string_view inKey) { return LocaleUrl::FindText(inKey); };
    Services.DataUrl = [this](std::string_view inGroup) {
        const auto* row = DataUrlExtension::Get(data_url, inGroup);
        return row ? row->url : "";
    };
    Services.AssetbundleUrl = [this](std::string_view inId) {
        const auto* row = AssetbundleUrlExtension::Get(assetbundle_url, inId);
        return row ? row->path : "";
    };
}

std::string Statics::GetLocalSavedVersions()
{
    _replaced.clear();
    Json copy = LoadFromLocal();
    if (!copy.IsObject()) {
        _copy = Json::Object();
        return NO_VERSIONS;
    }
    Parse(copy);
    _copy = std::move(copy);
    return ToJson(_versions).ToText();
}

void Statics::Parse(const Json& inStatics)
{
    if (!inStatics.IsObject())
        return;
    _versions.clear();
    std::vector<std::string> filled;
    for (const auto& [name, table] : inStatics.Members()) {
        if (!table.IsObject())
            continue;
        _versions[name] = table["version"].Int();
        const Json& data = table["data"];
        const bool isLocale = name == "locale" && data.IsObject();
        if (isLocale)
            (locale = {}).DecodeFromJson(data);
        if ((isLocale || data.IsArray()) && !_copy.IsNothing())
            _copy.Set(name, table);
        // An empty one clears only the copy: who plays keeps what he has until the next start.
        const auto known = std::ranges::find(TABLES, name, &KnownTable::name);
        if (known == std::end(TABLES) || data.Items().empty())
            continue;
        _replaced.push_back(known->replace(*this, data));
        filled.push_back(name);
    }
    if (inStatics.Count() == 0)
        return;
    Log::Info(Text::Format("SaveToLocal {0}", inStatics.Count()));
    if (_copy.Count() < 2)
        _copy = inStatics;
    SaveToLocal();
    for (const std::string& name : filled)
        PostParseServerResponse(name);
}

void Statics::AddEventListener(Ref<IServerModelListener> inListener, EEventListenerKey inKey)
{
    if (std::ranges::none_of(_receivers,
                             [&](auto& each) { return each.listener == inListener && each.key == inKey; }))
        _receivers.push_back({inListener, inKey});
}

void Statics::RemoveEventListener(Ref<IServerModelListener> inListener,
                                  std::optional<EEventListenerKey> inKey)
{
    std::erase_if(_receivers,
                  [&](auto& each) { return each.listener == inListener && (!inKey || each.key == *inKey); });
}

void Statics::Dispatch(EEventListenerKey inKey)
{
    std::erase_if(_receivers, [](auto& each) { return !each.listener; });
    for (const auto& [listener, key] : std::vector(_receivers))
        if (listener && key == inKey)
            listener->ReceiveEvent(key);
}

// Nobody needs the copy before the next start of the title.
void Statics::SaveToLocal()
{
    Worker::Run(
        [copy = std::exchange(_copy, Json()), file = CacheFile()] { Disk::Write(file, copy.ToBinary()); });
}

std::string Statics::CacheFile()
{
    return Disk::CacheFolder() + "/" + ExtensionMethod::MD5(NAME);
}

void Statics::KeepEnabled(std::string_view inLanguage)
{
    const auto isEnabled = [](const auto& inRow) { return inRow.CheckEnabled(); };
    web_image_url.Keep([&](auto& inRow) { return inRow.CheckEnabled(inLanguage); });
    payment.Keep([](auto& inRow) { return inRow.market == MRVCommon::currentMarketId(); });
    permanent_event.Keep(isEnabled);
    data_url.Keep(isEnabled);
    assetbundle_url.Keep(isEnabled);
    mission.Keep(isEnabled);
    stage.Keep(isEnabled);
    notice.Keep(isEnabled);
}

std::optional<ServerDatas::ErrorMsgs> Statics::GetErrorMsgs(int inCode) const
{
    const ServerDatas::ErrorMsgs* row = error_msgs.Find(inCode);
    return row ? std::optional(*row) : std::nullopt;
}

bool Statics::IsEnabledRemoteReport() const
{
    const ServerStatics::Systems* version = systems.Find("remote_report_client_version");
    return version && version->value != "0" && MRVCommon::CompareVersion(version->value) >= 0;
}

std::string Statics::GetVersions() const
{
    std::string versions;
    for (const auto& [name, version] : _versions)
        versions += Text::Format("{0}\"{1}\":{2}", versions.empty() ? "" : ",", name, version);
    return versions.empty() ? "" : "{" + versions + "}";
}
