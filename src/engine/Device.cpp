#include "engine/Device.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>
#include <unistd.h>

namespace {
constexpr std::string_view HEX_DIGITS = "0123456789abcdef";
constexpr size_t ID_LENGTH = 32;

std::optional<Device::ENetwork> PRETENDED_NETWORK;

constexpr struct {
    std::string_view code, name;
} LANGUAGES[] = {
    {"af", "Afrikaans"},
    {"ar", "Arabic"},
    {"eu", "Basque"},
    {"be", "Belarusian"},
    {"bg", "Bulgarian"},
    {"ca", "Catalan"},
    {"zh_CN", "ChineseSimplified"},
    {"zh_SG", "ChineseSimplified"},
    {"zh_TW", "ChineseTraditional"},
    {"zh_HK", "ChineseTraditional"},
    {"zh", "Chinese"},
    {"cs", "Czech"},
    {"da", "Danish"},
    {"nl", "Dutch"},
    {"en", "English"},
    {"C", "English"},
    {"POSIX", "English"},
    {"et", "Estonian"},
    {"fo", "Faroese"},
    {"fi", "Finnish"},
    {"fr", "French"},
    {"de", "German"},
    {"el", "Greek"},
    {"he", "Hebrew"},
    {"hu", "Hungarian"},
    {"is", "Icelandic"},
    {"id", "Indonesian"},
    {"it", "Italian"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"lv", "Latvian"},
    {"lt", "Lithuanian"},
    {"nb", "Norwegian"},
    {"nn", "Norwegian"},
    {"pl", "Polish"},
    {"pt", "Portuguese"},
    {"ro", "Romanian"},
    {"ru", "Russian"},
    {"bs", "SerboCroatian"},
    {"hr", "SerboCroatian"},
    {"sr", "SerboCroatian"},
    {"sk", "Slovak"},
    {"sl", "Slovenian"},
    {"es", "Spanish"},
    {"sv", "Swedish"},
    {"th", "Thai"},
    {"tr", "Turkish"},
    {"uk", "Ukrainian"},
    {"vi", "Vietnamese"},
};
} // namespace

std::string Device::UniqueId()
{
    const std::string file = Disk::DataFolder() + "/device_id";
    std::string id = Disk::Read(file).value_or("");
    if (id.size() == ID_LENGTH && id.find_first_not_of(HEX_DIGITS) == id.npos)
        return id;
    // Not the game's own random source: with the same --seed all devices would have one id.
    std::random_device source;
    id.clear();
    while (id.size() < ID_LENGTH)
        id += HEX_DIGITS[source() % HEX_DIGITS.size()];
    if (!Disk::Write(file, id))
        Log::Error("the device's id can't be written to " + file);
    return id;
}

std::string Device::Model()
{
    const auto name = Disk::Read("/sys/class/dmi/id/product_name");
    return name ? std::string(Text::Trim(*name)) : "PC";
}

std::string Device::OperatingSystem()
{
    utsname system;
    uname(&system);
    return Text::Format("{0} {1}", system.sysname, system.release);
}

std::string_view Device::Language()
{
    std::string_view locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value && locale.empty())
            locale = value;
    // "zh_CN.UTF-8"
    locale = locale.substr(0, locale.find_first_of(".@"));
    const std::string_view language = locale.substr(0, locale.find('_'));
    for (const auto& [code, name] : LANGUAGES)
        if (code == locale || code == language)
            return name;
    return "Unknown";
}

int Device::MemoryMegabytes()
{
    return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) / (1 << 20));
}

Device::ENetwork Device::Network()
{
    if (PRETENDED_NETWORK)
        return *PRETENDED_NETWORK;
    ifaddrs* first = nullptr;
    getifaddrs(&first);
    // The game server may stand on this very machine, so its inner network counts as well.
    bool isInner = false, isMobile = false, isLocal = false;
    for (const ifaddrs* each = first; each; each = each->ifa_next) {
        if (!each->ifa_addr || !(each->ifa_flags & IFF_RUNNING))
            continue;
        const std::string_view name = each->ifa_name;
        if (each->ifa_flags & IFF_LOOPBACK)
            isInner = true;
        else if (name.starts_with("wwan") || name.starts_with("rmnet") || name.starts_with("ppp"))
            isMobile = true;
        else
            isLocal = true;
    }
    freeifaddrs(first);
    if (isMobile && !isLocal)
        return ENetwork::MOBILE;
    return isLocal || isInner ? ENetwork::LOCAL : ENetwork::NONE;
}

void Device::PretendNetwork(std::optional<ENetwork> inNetwork)
{
    PRETENDED_NETWORK = inNetwork;
}

void Device::OpenAddress(const std::string& inAddress)
{
    // The system would also open files and start programs.
    if (!inAddress.starts_with("http://") && !inAddress.starts_with("https://"))
        return Log::Warning(inAddress + " is no web address");
    const char* display = SDL_GetCurrentVideoDriver();
    if (!display || std::string_view(display) == "offscreen")
        return Log::Info("there is no display to show " + inAddress);
    if (SDL_OpenURL(inAddress.c_str()) != 0)
        Log::Warning(Text::Format("{0} can't be shown: {1}", inAddress, SDL_GetError()));
}
