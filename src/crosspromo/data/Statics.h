#pragma once
#include "crosspromo/data/Rows.h"
#include "server/data/statics/StaticTable.h"

namespace CrossPromotion {
/// The tables of the promotion server, and their copy on the disk.
struct Statics {
    /// A table that comes without rows keeps those that it has. What is saved replaces the whole copy.
    void Parse(const Json& inTables, bool inIsSave);
    static void SaveToLocal(const Json& inTables);
    /// Nothing when there is no copy, or a damaged one.
    static Json LoadFromLocal();
    /// Fills the tables from the copy, and tells the server what it holds: {"app":3,"xpromo":7}.
    std::optional<std::string> GetLocalSavedVersions();

    StaticTable<&Static::Systems::key> systems;
    StaticTable<&Static::AppWeights::id> app_weights;
    StaticTable<&Static::App::id> app;
    StaticTable<&Static::Xpromo::id> xpromo;
    StaticTable<&Static::AppFrequency::id> app_frequency;
    StaticTable<&Static::Banner::id> banner;
    StaticTable<&Static::UiText::id> ui_text;
    StaticTable<&Static::ErrorMsgs::code> error_msgs;
    std::vector<Static::SpecialOffer> special_offer;
    std::vector<Static::XpromoOrder> xpromo_order;
    OrderedMap<std::string, int> versions;
};
} // namespace CrossPromotion
