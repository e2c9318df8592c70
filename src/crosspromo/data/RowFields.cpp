/*
 * Ties the members of the table rows to the names they have in the server's JSON. Each Fields
 * method hands its names and members to a FieldList, which is how Statics can turn rows into these
 * structs. A quoted name is part of the data format, also of the copy on the disk, so changing it
 * leaves the member without its value, while the member itself may be renamed.
 */
#include "crosspromo/data/Rows.h"

namespace CrossPromotion::Static {
void App::Fields(FieldList& f)
{
    f("id", id)("name", name)("default_msg", default_msg)("req_url", req_url)("google_url", google_url);
    f("apple_url", apple_url)("onestore_url", onestore_url)("exec_url", exec_url)("packageId", packageId);
    f("onestore_packageId", onestore_packageId)("cash_img_url", cash_img_url);
    f("heart_img_url", heart_img_url)("special_offer_enabled", special_offer_enabled)("enabled", enabled);
}

void AppFrequency::Fields(FieldList& f)
{
    f("id", id)("app_id", app_id)("target_app_id", target_app_id)("value", value)("version", version);
    f("version_compare", version_compare)("banner_1", banner_1)("banner_2", banner_2);
}

void Xpromo::Fields(FieldList& f)
{
    f("id", id)("name", name)("desc", desc)("src_app_id", src_app_id)("dest_app_id", dest_app_id);
    f("src_description_2", src_description_2)("dest_description_2", dest_description_2);
    f("expire_time", expire_time)("expire_day", expire_day)("reward_key", reward_key);
    f("reward_value", reward_value)("rqre_key", rqre_key)("rqre_value", rqre_value)("enabled", enabled);
    f("reward_icon", reward_icon)("banner_url", banner_url)("banner_text", banner_text);
    // The dates stay text here and are parsed at each availability check, so a date that can't be
    // read doesn't stop the row from loading but keeps the promotion from being available.
    f("banner_btn", banner_btn)("started", started)("ended", ended)("google_c_ver", google_c_ver);
    f("ios_c_ver", ios_c_ver)("google_chk", google_chk)("ios_chk", ios_chk);
}

void AppWeights::Fields(FieldList& f)
{
    f("id", id)("app_id", app_id)("type", type)("weight", weight);
}

void Banner::Fields(FieldList& f)
{
    f("id", id)("promo_id", promo_id)("position", position)("url", url)("sp_offer_id", sp_offer_id);
}

void ErrorMsgs::Fields(FieldList& f)
{
    // Statics keys this table by code, since the row has no id.
    f("code", code)("msg", msg)("type", type);
}

void SpecialOffer::Fields(FieldList& f)
{
    f("id", id)("src_app_id", src_app_id)("dest_app_id", dest_app_id);
    f("related_xpromo_id", related_xpromo_id)("condition_type", condition_type);
    // reward_item_ids is kept in one piece; RewardAmount splits it when asked.
    f("condition_value", condition_value)("type", type)("reward_item_ids", reward_item_ids);
    f("reward_key", reward_key)("started", started)("ended", ended)("timer", timer);
    f("badge_label", badge_label)("speech_bubble", speech_bubble)("banner_url", banner_url);
    f("reward_icon", reward_icon)("app_icon", app_icon)("banner_text", banner_text)("link_url", link_url);
    f("google_c_ver", google_c_ver)("ios_c_ver", ios_c_ver)("google_chk", google_chk)("ios_chk", ios_chk);
}

void Systems::Fields(FieldList& f)
{
    f("key", key)("value", value);
}

void UiText::Fields(FieldList& f)
{
    f("id", id)("text", text);
}

void XpromoOrder::Fields(FieldList& f)
{
    // Without an id of their own, these rows go into a plain vector in Statics.
    f("src_app_id", src_app_id)("dest_app_id", dest_app_id)("xpromo_id_order", xpromo_id_order);
    f("order", order);
}
} // namespace CrossPromotion::Static
