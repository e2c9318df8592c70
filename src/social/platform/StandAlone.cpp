#include "social/platform/StandAlone.h"
#include "storage/CRC32.h"

StandaloneUser::StandaloneUser(const std::string& inDeviceId)
{
    set_id(inDeviceId);
    set_playerId(std::to_string(CRC32::Encrypt(inDeviceId)));
    set_nickname("PC" + playerId());
    set_countryISO("KR");
    set_carrier("STD");
}

void StandAlone::Logout()
{
    _status = SNS::EStatus::LOGOUT;
    OnLogout();
}
