/*
 * Compares what the configured Android extensions ask of the app's manifest with the entries the
 * app has, and logs what is lacking. The check reads the list of extensions from the config file
 * and passes the text of each one's manifest notes to FindMissing. That sorts the lines by the
 * heading above them, lets Wanted reduce each to the entry to look for, and returns the lines
 * without a match.
 */
#include "base/Log.h"
#include "engine/files/Disk.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <filesystem>

namespace fs = std::filesystem;

namespace {
// The values index HEADINGS, the app's entries and the missing texts, so all of them must keep
// this order. SECTION_COUNT also stands for no section yet.
enum ESection { USES_PERMISSION, PERMISSION, USES_FEATURE, APPLICATION, SECTION_COUNT };
/// In the order in which a line is tested: "uses-permission :" holds "permission :" as well.
constexpr const char* HEADINGS[SECTION_COUNT] = {
    "uses-permission :", "permission :", "uses-feature :", "application :"};
using AppEntries = std::array<const MrvBuildSettings::Entries*, SECTION_COUNT>;

std::string Without(std::string inText, std::string_view inCharacters)
{
    std::erase_if(inText, [&](char each) { return inCharacters.find(each) != std::string_view::npos; });
    return inText;
}

/// What a line of a section asks the app's manifest for; "" for nothing.
std::string Wanted(ESection inSection, const std::string& inLine)
{
    // Compared as a whole line, spaces included.
    if (inSection == USES_PERMISSION)
        return inLine;
    // The part before the first colon, without spaces: "a.b : c" gives "a.b". A line without a
    // colon is taken whole.
    if (inSection != APPLICATION)
        return Without(inLine.substr(0, inLine.find(':')), " ");
    static constexpr std::string_view NAME = "android:name";
    const size_t place = inLine.find(NAME);
    if (place == std::string::npos)
        return "";
    // From android:name="A" android:value="B" this keeps ="A" up to the next attribute, and
    // stripping leaves A.
    const std::string name = inLine.substr(place + NAME.size());
    return Without(name.substr(0, name.find("android:")), " \"=");
}

/// The lines that the app lacks, under their headings.
std::string FindMissing(const std::string& inManifest, const AppEntries& inApp)
{
    std::string missing[SECTION_COUNT], applicationText;
    ESection section = SECTION_COUNT;
    // A carriage return left at the end of a line would make the comparison of whole lines fail.
    for (const std::string& line : Text::Split(Text::Replace(inManifest, "\r", ""), '\n')) {
        const auto heading = std::ranges::find_if(
            HEADINGS, [&](const char* each) { return line.find(each) != std::string::npos; });
        if (heading != std::end(HEADINGS)) {
            section = ESection(heading - HEADINGS);
            continue;
        }
        // Skips blank lines and whatever stands before the first heading.
        if (line.size() <= 1 || section == SECTION_COUNT)
            continue;
        // Collected before the test, so that the whole section can be shown, with the lines that
        // ask for nothing.
        if (section == APPLICATION)
            applicationText += line + "\n";
        const std::string wanted = Wanted(section, line);
        if (!wanted.empty() && std::ranges::find(*inApp[section], wanted) == inApp[section]->end())
            missing[section] += line + "\n";
    }
    // A part of an application's section says little: it is shown whole.
    if (!missing[APPLICATION].empty())
        missing[APPLICATION] = applicationText;

    std::string result;
    for (const ESection each : {APPLICATION, USES_PERMISSION, PERMISSION, USES_FEATURE})
        if (!missing[each].empty())
            result += std::string(HEADINGS[each]) + " \n" + missing[each] + "\n";
    return result;
}
} // namespace

// A missing config, Android section or extension folder throws and ends the check; lacking entries
// are only logged, and the next extension follows.
void MrvBuildSettings::CheckLibsAndroidManifest(const Entries& inUsesPermissions,
                                                const Entries& inPermissions, const Entries& inUserFeatures,
                                                const Entries& inApp)
{
    const std::string place = fs::absolute("build.config.d/config.json").string();
    const auto text = Disk::Read(place);
    if (!text)
        throw std::runtime_error("Config file is not existed : " + place);
    const Json config = Json::Parse(*text, place);
    if (!config.Has("Android"))
        throw std::runtime_error("Config has not contains the platform : Android");

    for (const Json& extension : config["Android"]["extensions"].Items()) {
        // "foo:1.2" leads to the folder foo/v1.2/android. The added colon gives an entry without a
        // version a separator too.
        const std::vector<std::string> nameAndVersion = Text::Split(extension.Text() + ":", ':');
        const fs::path folder =
            fs::path(BUILD_EXTENSIONS_DIR) / nameAndVersion[0] / ("v" + nameAndVersion[1]) / "android";
        if (!fs::exists(folder))
            throw std::runtime_error("android extension dir " + folder.string() + " is not exists!!");
        // Notes that can't be read count as empty and so report nothing.
        const std::string missing =
            FindMissing(Disk::Read(folder / "AndroidManifest.txt").value_or(""),
                        {&inUsesPermissions, &inPermissions, &inUserFeatures, &inApp});
        if (!missing.empty())
            Log::Error(extension.Text() + "\n-----------------------\n" + missing);
    }
}
