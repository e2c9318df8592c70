#pragma once
#include "server/data/rows/StaticRow.h"

/// Where the texts of each language lie, and the texts of the player's own. They are loaded once for each new
/// address and then kept on the device; until then, those of the package serve.
class LocaleUrl : public ServerStatics::StaticRow {
public:
    /// English and Thai have none of their own: the server puts the right texts under `ko`.
    std::string ko, ja, en, zh_simp, zh_trad, th;

    /// The address for the language of the device.
    const std::string& GetUrl() const;
    bool IsLatestVersion() const;
    /// False when these are not the texts of that address.
    static bool LoadFromLocal(const std::string& inUrl);
    /// Takes the text of a download. What is neither an object nor a list changes nothing.
    static void SetLocale(const std::string& inUrl, const std::string& inText);

    static std::optional<std::string> FindText(std::string_view inKey);
    /// The key itself when there is no such text.
    static std::string GetText(std::string_view inKey)
    {
        return FindText(inKey).value_or(std::string(inKey));
    }
    static const Json& GetLocale() { return _texts; }

    void Fields(FieldList& f) override
    {
        f("ko", ko)("ja", ja)("en", en)("zh_simp", zh_simp)("zh_trad", zh_trad)("th", th);
    }

private:
    static inline Json _texts;
};
