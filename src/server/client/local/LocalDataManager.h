#pragma once
#include "base/Log.h"
#include "storage/FileMap.h"

/// Small values that the game remembers on the device for one player: counters, markers, what is kept until
/// it can be sent. Each player has a file of his own, which the start-up opens after the log-in.
class LocalDataManager {
public:
    static LocalDataManager& Instance();

    /// What was not saved is gone. A file that is missing or damaged begins anew.
    void Init(const std::string& inUserId);
    /// "" before `Init`.
    std::string GetUserId() const { return _userDataMap ? _userDataMap->Get<std::string>(KEY_USER_ID) : ""; }
    void SaveLocalDataSet() const;
    static std::string USER_DATA_SET_PATH(const std::string& inUserId);

    /// 0, false or "" when there is none. An int and a text may have the same key.
    template <class T> T GetUserData(std::string_view inKey) const
    {
        return IsOpen() ? _userDataMap->Get<T>(inKey) : T();
    }
    /// Without inForceSave it is saved with the next one.
    template <class T> void SetUserData(std::string_view inKey, const T& inValue, bool inForceSave)
    {
        if (!IsOpen())
            return;
        _userDataMap->Set(inKey, inValue);
        if (inForceSave)
            SaveLocalDataSet();
    }

    /// "ko" as long as there is no other.
    std::string GetLanguage() const;
    void SetLanguage(const std::string& inLanguage) { SetUserData(KEY_LANGUAGE, inLanguage, false); }

private:
    static constexpr const char *KEY_USER_ID = "USER_ID", *KEY_LANGUAGE = "KEY_LANGUAGE";

    bool IsOpen() const
    {
        if (!_userDataMap)
            Log::Error("user data map is NULL");
        return _userDataMap.has_value();
    }

    std::optional<FileMap> _userDataMap;
};
