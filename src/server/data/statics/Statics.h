#pragma once
#include "server/client/request/IServerData.h"
#include "server/data/rows/Events.h"
#include "server/data/rows/Mission.h"
#include "server/data/rows/Notices.h"
#include "server/data/rows/PermanentEvent.h"
#include "server/data/rows/Shop.h"
#include "server/data/rows/Stage.h"
#include "server/data/rows/Systems.h"
#include "server/data/rows/World.h"
#include "server/data/statics/LocaleUrl.h"
#include "server/data/statics/StaticTable.h"

/// The tables that the server keeps for all players. The device keeps a copy; at the log-in the server hears
/// which versions it has, and sends only the tables that changed.
///
///     const ServerStatics::Item* hammer = Statics::Instance().item.Find(3011);
class Statics : public IServerStatic {
public:
    static Statics& Instance();
    Statics();
    ~Statics() override;
    /// What the foundation asks for is looked up in these tables, from the start or from now on.
    void AnswerServices();

    /// At the start of the title, when nobody holds rows any more: fills the tables from the device's copy,
    /// or from that of the package. The result tells the server what there is.
    std::string GetLocalSavedVersions();
    /// {"stage":{"version":7,"data":[…]}, …}: each table that is there takes the place of the old one.
    void Parse(const Json& inStatics) override;
    /// After the log-in: drops the rows that are for other builds, stores and languages.
    void KeepEnabled(std::string_view inLanguage);

    std::optional<ServerDatas::ErrorMsgs> GetErrorMsgs(int inCode) const override;
    bool IsEnabledRemoteReport() const;
    /// {"systems":3,"stage":9}; "" for none.
    std::string GetVersions() const;
    static std::string CacheFile();

    // ---- Listeners, by number. A table that comes is told by its name, which is no number: so far they hear
    // only what somebody dispatches.

    enum class EEventListenerKey : int {};
    struct IServerModelListener : Tracked {
        virtual void ReceiveEvent(EEventListenerKey inKey) = 0;
    };
    /// Once for each key.
    void AddEventListener(Ref<IServerModelListener> inListener, EEventListenerKey inKey);
    /// From all keys when none is named.
    void RemoveEventListener(Ref<IServerModelListener> inListener,
                             std::optional<EEventListenerKey> inKey = {});
    void RemoveAllListeners() { _receivers.clear(); }
    /// The tables stay.
    void Clear() { RemoveAllListeners(); }
    void Dispatch(EEventListenerKey inKey);

    template <auto KEY> using Table = StaticTable<KEY>;
    Table<&ServerStatics::Systems::key> systems;
    Table<&ServerStatics::DataUrl::id> data_url;
    Table<&ServerStatics::Mission::id> mission;
    Table<&ServerStatics::Character::id> character;
    Table<&ServerStatics::WorldStructure::id> world_structure;
    Table<&ServerStatics::WorldStructureSkin::id> world_structure_skin;
    Table<&ServerStatics::Stage::number> stage;
    Table<&ServerStatics::AssetbundleUrl::index> assetbundle_url;
    Table<&ServerStatics::Notice::id> notice;
    Table<&ServerStatics::Item::id> item;
    Table<&ServerStatics::Events::id> events;
    Table<&ServerStatics::PermanentEvent::id> permanent_event;
    Table<&ServerStatics::EventGifts::code> event_gifts;
    Table<&ServerStatics::Message::id> message;
    Table<&ServerStatics::Maintenance::id> maintenance;
    Table<&ServerStatics::VeskoLevelMrv::id> vesko_level_mrv;
    Table<&ServerStatics::VeskoMrv::id> vesko_mrv;
    Table<&ServerStatics::VeskoTypeMrv::id> vesko_type_mrv;
    Table<&ServerStatics::WebImageUrl::id> web_image_url;
    Table<&ServerDatas::ErrorMsgs::code> error_msgs;
    Table<&ServerStatics::InviteReward::id> invite_reward;
    Table<&ServerStatics::RouletteReward::id> roulette_reward;
    Table<&ServerStatics::SpecialOfferMrv::id> special_offer_mrv;
    Table<&ServerStatics::WorldmapBanner::id> worldmap_banner;
    Table<&ServerStatics::ItemPackage::id> item_package;
    Table<&ServerStatics::Payment::id> payment;
    Table<&ServerStatics::FailItemOffer::id> fail_item_offer;
    Table<&ServerStatics::SpecialShopMrv::id> special_shop_mrv;
    Table<&ServerStatics::EventMsg::event_id> event_msg;
    Table<&ServerStatics::CashItem::id> cash_item;
    Table<&ServerStatics::SettingCreator::id> setting_creator;
    /// The texts, and where they come from.
    LocaleUrl locale;

private:
    void SaveToLocal();

    struct Receiver {
        Ref<IServerModelListener> listener;
        EEventListenerKey key;
    };
    std::vector<Receiver> _receivers;
    /// Of the last answer that brought tables.
    OrderedMap<std::string, int> _versions;
    /// A table can come in the middle of the game, and more than once, while a shop shows rows of an old one.
    /// All of them stay until the next start of the title.
    std::vector<std::shared_ptr<const void>> _replaced;
    /// The device's copy, from the start of the title to the next answer.
    Json _copy;
};
