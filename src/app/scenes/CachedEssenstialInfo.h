#pragma once
#include "storage/FileMap.h"

/// What a device may keep, enciphered, of its push token and of the player's age check.
class CachedEssenstialInfo : public FileMap {
public:
    static constexpr const char *AGE_AUTH_CI_HASH = "ageAuthCIHash", *PUSH_TOKEN = "pushToken",
                                *PUSH_TOKEN_VERSION = "pushTokenVersion";

    uint32_t ageAuthCIHash() const { return uint32_t(Get<int64_t>(AGE_AUTH_CI_HASH)); }
    void set_ageAuthCIHash(uint32_t inHash) { Set(AGE_AUTH_CI_HASH, int64_t(inHash)); }
    std::string pushToken() const { return Get<std::string>(PUSH_TOKEN); }
    void set_pushToken(const std::string& inToken) { Set(PUSH_TOKEN, inToken); }
    int pushTokenVersion() const { return Get<int>(PUSH_TOKEN_VERSION); }
    void set_pushTokenVersion(int inVersion) { Set(PUSH_TOKEN_VERSION, inVersion); }
};
