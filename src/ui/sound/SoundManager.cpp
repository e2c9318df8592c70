/*
 * Finds the table of sounds and hands it to Load of the base class. OnShow takes what the device
 * has, the kept file or else the built-in table, without asking the server for it. Reset starts
 * Co_Load, which downloads a table when an address is named and no usable file is kept, stores it
 * for the next time, and reports through the callback. Both call Initialize before a table is
 * loaded.
 */
#include "ui/sound/SoundManager.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/MrvSingletonManager.h"

COMPONENT(SoundPlayer);

namespace {
/// Nothing when the text is missing, or no table of sounds.
Json ReadTable(const std::optional<std::string>& inText, const std::string& inSource)
{
    Json table = inText ? Json::Parse(*inText, inSource) : Json();
    // Text that parses but has no "group_set" object counts as no table, so a wrong answer from
    // the server is neither loaded nor kept.
    return table["group_set"].IsObject() ? table : Json();
}

Json ReadBuiltIn()
{
    return ReadTable(Package::Read("Sounds/SoundTable", ".json"), "Sounds/SoundTable");
}
} // namespace

SoundManager& SoundManager::Instance()
{
    return *MrvSingletonManager::Get<SoundManager>();
}

std::string SoundManager::DataUrl() const
{
    return Services.DataUrl("sound");
}

std::string SoundManager::FilePath() const
{
    return MRVCommon::CachePath(DataUrl());
}

// Who asks first wants to play something now, so the manager begins with the table that the device has.
void SoundManager::OnShow()
{
    Initialize(CHANNEL_COUNT);
    const Json kept = DataUrl().empty() ? Json() : ReadTable(Disk::Read(FilePath()), FilePath());
    Load({}, kept.IsNothing() ? ReadBuiltIn() : kept);
}

void SoundManager::Reset(Callback<bool> inCallback)
{
    Initialize(CHANNEL_COUNT);
    StartRoutine(Co_Load(std::move(inCallback)));
}

Routine SoundManager::Co_Load(Callback<bool> inCallback)
{
    // Fixed before the wait, so that a download is kept under the path that belongs to its own
    // address.
    const std::string url = DataUrl(), file = FilePath();
    Json table = url.empty() ? ReadBuiltIn() : ReadTable(Disk::Read(file), file);
    if (table.IsNothing() && !url.empty()) {
        const auto request = HttpRequest::Get(url);
        co_await request;
        if (request.Error().empty())
            table = ReadTable(request.Body(), url);
        if (!table.IsNothing())
            Disk::Write(file, request.Body());
    }
    if (table.IsNothing())
        inCallback(false);
    else
        Load({this, [=] { inCallback(true); }}, table);
}

std::string SoundManager::GetFullUrl(std::string_view inUrl) const
{
    return Services.AssetbundleUrl(inUrl);
}

void SoundManager::LoadClip(Callback<const Asset<AudioClip>&> inCallback, const std::string& inBundle,
                            std::string_view inClip, bool /*inIsSync*/)
{
    inCallback(Services.BundledAsset(inBundle, TypeName<AudioClip>(), inClip).As<AudioClip>());
}
