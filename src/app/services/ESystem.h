#pragma once

/// The keys of the server's table of settings, for `Services.SystemValue`. The store's address and version go
/// by the id of the market: see `MRVCommon`.
namespace ESystem {
constexpr const char* MARKET_URL_IOS = "market_url_ios";
constexpr const char* MARKET_URL_AOS = "market_url_aos";
constexpr const char* MARKET_URL_ONESTORE = "market_url_onestore";
constexpr const char* IOS_MARKET_VERSION = "ios_market_version";
constexpr const char* AOS_MARKET_VERSION = "aos_market_version";
constexpr const char* HEART_TIME = "heart_time";
constexpr const char* HEART_MAX = "heart_max";
constexpr const char* HEART_SEND_INTERVAL = "heart_send_interval";
constexpr const char* HEART_SEND_MAX = "heart_send_max";
constexpr const char* HEART_REQUEST_INTERVAL = "heart_request_interval";
constexpr const char* HEART_REQUEST_MAX = "heart_request_max";
constexpr const char* INVITE_FRIEND_INTERVAL = "invite_friend_interval";
constexpr const char* INVITE_REQUEST_MAX = "invite_request_max";
constexpr const char* INVITE_CAMPAIGN_VERSION = "invite_campaign_version";
constexpr const char* COUPON_VERSION_APPLE = "coupon_version_apple";
constexpr const char* COUPON_VERSION_GOOGLE = "coupon_version_google";
constexpr const char* SETTING_POLICIES_URL = "setting_policies_url";
constexpr const char* SETTING_FACEBOOK_URL = "setting_facebook_url";
constexpr const char* SETTING_INSTARGRAM_URL = "setting_instargram_url";
constexpr const char* REMOTE_REPORT_CLIENT_VERSION = "remote_report_client_version";
constexpr const char* BOMBS_LIMIT = "bombs_limit";
constexpr const char* FRIEND_SET_CACHE_PERIOD = "friend_set_cache_period";
constexpr const char* SLEEP_USER_INTERVAL = "sleep_user_interval";
constexpr const char* CASH_TREE_OFFER_DAYS = "cash_tree_offer_days";
constexpr const char* MISSION_TIME_DIVISION = "mission_time_division";
constexpr const char* AUTO_MISSION_POPUP_STAGE = "auto_mission_popup_stage";
constexpr const char* WORLD_CAMERA_INIT_INDEX = "world_camera_init_index";
constexpr const char* MAX_BUTTERFLY_COUNT_WORLDMAP = "max_butterfly_count_worldmap";
constexpr const char* MAX_BIRD_COUNT_WORLDMAP = "max_bird_count_worldmap";
constexpr const char* CDN_SERVER_URL = "cdn_service_url";
constexpr const char* CDN_DEV_URL = "cdn_dev_url";
constexpr const char* COMBACK_PUSH_START_TIME_MIN = "comeback_push_start_time_min";
constexpr const char* COMBACK_PUSH_INTERVAL_MIN = "comeback_push_interval_min";
constexpr const char* NOT_ALLOW_PUSH_SEND_START = "not_allow_push_send_start";
constexpr const char* NOT_ALLOW_PUSH_SEND_END = "not_allow_push_send_end";
constexpr const char* POLICIES_CHANGE_NOTI_URL = "policies_change_noti_url";
constexpr const char* SERVER_MODEL_FORCE_UPDATE = "server_model_force_update";
constexpr const char* WITHDRAWAL_RIGHT_URL = "withdrawal_right_url";
constexpr const char* SERVICE_CENTER = "service_center";
constexpr const char* CS_DOM_ID_FOR_KAKAO_ID = "cs_dom_id_for_kakao_id";
constexpr const char* CS_DOM_ID_FOR_DEVICE_MODEL = "cs_dom_id_for_device_model";
constexpr const char* CS_DOM_ID_FOR_DEVICE_CLIENT_VERSION = "cs_dom_id_for_device_client_version";
constexpr const char* EPISODE_LAST_MISSION_IDS = "episode_last_mission_ids";
} // namespace ESystem
