/*
 * Makes a user from the device id alone, whose CRC32 gives both player id and nickname.
 */
#include "server/client/local/StandaloneUser.h"
#include "storage/CRC32.h"

GameServices::SocialUser StandaloneUser(const std::string& inDeviceId)
{
    const std::string playerId = std::to_string(CRC32::Encrypt(inDeviceId));
    return {.id = inDeviceId, .playerId = playerId, .carrier = "STD", .nickname = "PC" + playerId};
}
