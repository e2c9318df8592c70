/*
 * Plays sounds from a small table and checks channels, repeat rules, volumes, saved switches and
 * the download of the table. Start() builds a fresh SoundManager under the same object, so what a
 * test finds after calling it again has come from disk. Time moves by frames of a quarter second,
 * from which the expected positions follow.
 */
#include "ui/sound/SoundManager.h"
#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/network/TestServer.h"
#include "foundation/GameServices.h"
#include <filesystem>

namespace {
// A clip's own entry goes before that of its group: Result_Fail has volume 0.5 and "overwrite",
// not 0.8 and "overlay".
constexpr std::string_view TABLE = R"({ "group_set": {
    "bgm": { "local_dir_path": "Sounds", "loop": true, "clip_set": { "BGM_Town": {} } },
    "sfx_ui": { "local_dir_path": "Sounds", "method": "overlay", "volume": 0.8, "clip_set": {
        "Result_Clear": { "pan": -3 },
        "Result_Fail": { "method": "overwrite", "volume": 0.5 },
        "Result_Star_Appear": { "method": "unique" } } },
    "downloaded": { "local": false, "sync": false, "url": "voices", "clip_set": { "Hello": { "dir": "en" } } } } })";

class SoundManagerTest : public TestFrames {
protected:
    SoundManagerTest() { Start(); }

    /// As after a restart of the game.
    void Start()
    {
        // The old component goes first, so that no speaker or switch of it is left when the new
        // one loads.
        if (sounds)
            sounds->DestroyNow();
        sounds = object.AddComponent<SoundManager>();
        sounds->Initialize(MrvSoundManager::CHANNEL_COUNT);
        sounds->Load({}, Json::Parse(TABLE));
    }
    int Playing() const
    {
        const auto speakers = object.GetComponentsBelow<SoundSource>();
        return int(std::ranges::count_if(speakers, [](const auto& each) { return each->IsPlaying(); }));
    }

    Ref<SoundManager> sounds;

private:
    const Kept<GameServices> _services{Services};
};
} // namespace

TEST_F(SoundManagerTest, ThirtyTwoSoundsAreHeardAtOnceAndNoMore)
{
    for (int i = 0; i < 32; ++i)
        ASSERT_TRUE(sounds->Play("Result_Clear", "sfx_ui")) << i;
    // The limit holds across groups: effects that fill all channels keep music out too, until
    // StopGroup frees them.
    EXPECT_FALSE(sounds->Play("BGM_Town", "bgm"));
    EXPECT_EQ(Playing(), 32);
    sounds->StopGroup("sfx_ui");
    EXPECT_EQ(Playing(), 0);
    EXPECT_TRUE(sounds->PlayWithClipAtGroup("BGM_Town@bgm"));
}

TEST_F(SoundManagerTest, TheTableSaysWhatASecondPlayDoes)
{
    const auto clear = sounds->Play("Result_Clear", "sfx_ui");
    // The table says -3, and the pan is held at its lower limit.
    EXPECT_EQ(clear->Pan(), -1);
    EXPECT_TRUE(sounds->Play("Result_Clear", "sfx_ui"));
    EXPECT_EQ(Playing(), 2);

    // The 500 are milliseconds of delay: the time starts at -0.5, and three frames of 0.25 bring
    // it to 0.25.
    const auto fail = sounds->Play("Result_Fail", "sfx_ui", 500);
    EXPECT_EQ(fail->Time(), -0.5);
    FrameLoop::Steps(3);
    EXPECT_EQ(fail->Time(), 0.25);
    // "overwrite" starts the same speaker again from 0, so there are still three playing: two of
    // Result_Clear and this one.
    EXPECT_EQ(sounds->Play("Result_Fail", "sfx_ui"), fail);
    EXPECT_EQ(fail->Time(), 0);
    EXPECT_EQ(Playing(), 3);

    EXPECT_TRUE(sounds->Play("Result_Star_Appear", "sfx_ui"));
    // "unique" refuses a second play while the first is heard. After 60 frames, 15 seconds, all
    // have ended and it plays again.
    EXPECT_FALSE(sounds->Play("Result_Star_Appear", "sfx_ui"));
    FrameLoop::Steps(60);
    EXPECT_EQ(Playing(), 0);
    EXPECT_TRUE(sounds->Play("Result_Star_Appear", "sfx_ui"));
}

TEST_F(SoundManagerTest, MusicGoesOnWhereItWasPausedAndPlaysOnce)
{
    const auto music = sounds->Play("BGM_Town", "bgm");
    FrameLoop::Steps(4);
    sounds->PauseAll();
    FrameLoop::Steps(4);
    sounds->Resume("bgm");
    // Four frames before the pause make 1 second; the four during it add nothing.
    EXPECT_EQ(music->Time(), 1);
    EXPECT_FALSE(sounds->Play("BGM_Town", "bgm"));
    EXPECT_EQ(Playing(), 1);
}

TEST_F(SoundManagerTest, SwitchesSurviveARestartAndADamagedFileCountsAsNone)
{
    const auto music = sounds->Play("BGM_Town", "bgm"), fail = sounds->Play("Result_Fail", "sfx_ui");
    EXPECT_EQ(fail->Volume(), 0.5f);
    sounds->TurnBGMOn(false);
    FrameLoop::Step();
    // Switching music off mutes it but doesn't stop it, so it can come back in its place.
    EXPECT_TRUE(music->IsPlaying());
    EXPECT_EQ(music->Volume(), 0);
    EXPECT_EQ(fail->Volume(), 0.5f);

    Start();
    EXPECT_FALSE(sounds->IsBGMOn());
    EXPECT_TRUE(sounds->IsSFXOn());
    EXPECT_EQ(sounds->Play("BGM_Town", "bgm")->Volume(), 0);

    HeardLog log;
    // Content that can't be read counts as no file: music is on again, and the next switch is
    // saved as usual.
    Disk::Write(MrvSoundManager::optionDataPath(), "\x02\xff\xff\xff\x7f");
    Start();
    EXPECT_TRUE(sounds->IsBGMOn());
    sounds->TurnSfxOn(false);
    Start();
    EXPECT_FALSE(sounds->IsSFXOn());
}

TEST_F(SoundManagerTest, AnEmptyNameMeansNoSound)
{
    sounds->Play("BGM_Town", "bgm");
    sounds->StopGroup("");
    sounds->StopClip("", "bgm");
    sounds->StopClipAtGroup("@");
    sounds->Pause("");
    // The music still plays, so none of the four calls above touched it.
    EXPECT_EQ(Playing(), 1);
}

TEST_F(SoundManagerTest, ASwitchLeavesTheOthersVolumeAlone)
{
    sounds->SetGroupVolume(0.25f, "bgm");
    // Setting one switch, even to the value it has, mustn't reset the volume of the other kind.
    sounds->TurnSfxOn(true);
    EXPECT_EQ(sounds->GetSoundGroup("bgm")->Volume(), 0.25f);
    sounds->SetGroupVolume(0.5f, "sfx_ui");
    sounds->TurnBGMOn(true);
    EXPECT_EQ(sounds->GetSoundGroup("sfx_ui")->Volume(), 0.5f);
}

TEST_F(SoundManagerTest, LoadingWritesTheSwitchesAndKeepsAllOfTheTable)
{
    // No switch was touched here; the file comes from the Start() in the constructor, with both
    // switches on as "1".
    const Json options = Json::FromBinary(Disk::Read(MrvSoundManager::optionDataPath()).value(), "options");
    EXPECT_EQ(options["PREFS_BGM"].Text() + options["PREFS_EFFECT"].Text(), "11");
    EXPECT_TRUE(sounds->GetSoundClip("Result_Fail", "sfx_ui")->audioClip);
    // The table says nothing of sync for this group, so true is the default.
    EXPECT_TRUE(sounds->GetSoundGroup("bgm")->sync);
    EXPECT_FALSE(sounds->GetSoundGroup("downloaded")->sync);
    EXPECT_EQ(sounds->GetSoundClip("Hello", "downloaded")->directory, "en");
}

TEST_F(SoundManagerTest, WhatTheTableLacksIsSilence)
{
    HeardLog log;
    EXPECT_FALSE(sounds->Play("Nobody", "sfx_ui"));
    EXPECT_FALSE(sounds->PlayWithClipAtGroup("Result_Clear"));
    EXPECT_FALSE(sounds->PlayWithClipAtGroup("Result_Clear@sfx_ui@bgm"));
    EXPECT_FALSE(sounds->PlayWithClipAtGroup(""));
    // Four plays leave three lines. A name without "@" is looked for in "no_group", and just one
    // of the last two calls is logged.
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{
                               "Cannot find soundclip [Nobody] of group [sfx_ui]",
                               "Cannot find soundclip [Result_Clear] of group [no_group]",
                               "Clip and Group is null.",
                           }));
    sounds->StopClip("Nobody", "nowhere");
}

// The table that the server names is fetched once, and only what is a table is kept.
TEST_F(SoundManagerTest, TheTableIsDownloadedOnce)
{
    HeardLog log;
    // Atomic because the server's handler reads it while the test changes it. It stands before the
    // server and so outlives it.
    std::atomic<bool> isBroken = true;
    TestServer server([&](const std::string&) {
        return TestServer::Ok(isBroken ? "<html>Sign in to this network</html>" : TABLE);
    });
    Services.DataUrl = [&](std::string_view inGroup) { return server.Address("/" + std::string(inGroup)); };
    Services.AssetbundleUrl = [](std::string_view inId) { return "bundle of " + std::string(inId); };
    Services.BundledAsset = [](const std::string& inAddress, std::string_view, std::string_view inName) {
        EXPECT_EQ(inAddress, "bundle of voices");
        return AnyAsset(inName, AudioClip::Load("Sounds/button"));
    };
    const auto reset = [&] {
        // Stays empty when no answer comes within 100 frames, which equals neither false nor true
        // and fails both kinds of check below.
        std::optional<bool> isLoaded;
        sounds->Reset({&object, [&](bool inIsLoaded) { isLoaded = inIsLoaded; }});
        for (int i = 0; i < 100 && !isLoaded; ++i)
            FrameLoop::Step();
        return isLoaded;
    };
    EXPECT_EQ(reset(), false);
    // The answer arrived with a good status but was no table, so it mustn't be stored, or later
    // starts would read it.
    EXPECT_FALSE(std::filesystem::exists(sounds->FilePath()));
    isBroken = false;
    EXPECT_EQ(reset(), true);
    EXPECT_TRUE(sounds->Play("Hello", "downloaded")->IsPlaying());
    // With the server gone, the next reset can succeed only from the stored file.
    server.Stop();
    EXPECT_EQ(reset(), true);
    Disk::Write(sounds->FilePath(), "{");
    EXPECT_EQ(reset(), false) << "a damaged table counts as missing";
}
