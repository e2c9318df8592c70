#include "engine/TestFrames.h"
#include "engine/files/Package.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/SoundSource.h"
#include <numbers>

namespace {
constexpr int RATE = 8000;

template <class F> Asset<AudioClip> MakeClip(int inFrames, int inTracks, F inSampleOfFrame)
{
    std::string bytes;
    const auto add = [&](auto inNumber) {
        bytes.append(reinterpret_cast<const char*>(&inNumber), sizeof inNumber);
    };
    const uint32_t size = uint32_t(inFrames * inTracks * 2);
    bytes += "RIFF";
    add(size + 36);
    bytes += "WAVEfmt ";
    add(uint32_t(16)), add(uint16_t(1)), add(uint16_t(inTracks)), add(uint32_t(RATE));
    add(uint32_t(RATE * inTracks * 2)), add(uint16_t(inTracks * 2)), add(uint16_t(16));
    bytes += "data";
    add(size);
    for (int i = 0; i < inFrames; ++i)
        for (int track = 0; track < inTracks; ++track)
            add(int16_t(inSampleOfFrame(i)));
    return AudioClip::FromBytes(bytes, "made");
}

/// Its samples count up, so that every gap, repetition and lost piece can be told.
Asset<AudioClip> Counting(int inFrames, int inTracks = 1)
{
    return MakeClip(inFrames, inTracks, [](int inFrame) { return inFrame % 30000 + 1; });
}

class SoundTest : public TestFrames {
protected:
    SoundSource& source = object.AddComponent<SoundSource>();
};

/// Hears what the player would.
class MixerTest : public TestFrames {
protected:
    static constexpr float FRAME = 1 / 60.0f;

    MixerTest() { Clock::FixDelta(FRAME); }

    /// A hum that begins anew with every frame. 1 is as loud as a clip can be.
    static Asset<AudioClip> Hum(float inVolume, int inSeconds = 1)
    {
        return MakeClip(RATE * inSeconds, 1, [=](int inFrame) {
            return 32767 * inVolume * std::sin(2 * std::numbers::pi * 60 * inFrame / RATE);
        });
    }
    void Play(const Asset<AudioClip>& inClip, bool inIsLoop = false)
    {
        SoundSource& source = object.AddComponent<SoundSource>();
        source.SetClip(inClip);
        source.SetLoop(inIsLoop);
        source.Play();
    }
    /// How strong the next frames are; a hum of volume 1 has 0.7.
    double Hear(int inFrames)
    {
        double sum = 0;
        for (int i = 0; i < inFrames; ++i, FrameLoop::Step())
            for (const int16_t sample : recording.Hear(FRAME))
                sum += std::pow(sample / 32768.0, 2);
        return std::sqrt(sum / (inFrames * 2 * std::round(FRAME * Mixer::Recording::RATE)));
    }

    Mixer::Recording recording;
};
} // namespace

TEST_F(SoundTest, LoopsHaveNoGapHoweverTheyAreRead)
{
    for (const int frames : {700, RATE * 6})
        for (const int tracks : {1, 2}) {
            SoundStream stream(Counting(frames, tracks), 10.0 / RATE);
            std::vector<int16_t> samples(1234);
            int heard = 0;
            while (heard < frames * 2 + 100) {
                ASSERT_EQ(stream.Read(samples, true, 0), samples.size());
                for (size_t i = 0; i < samples.size(); i += 2, ++heard) {
                    const int expected = heard < 10 ? 0 : (heard - 10) % frames % 30000 + 1;
                    ASSERT_EQ(samples[i], expected) << heard << " of " << frames;
                    ASSERT_EQ(samples[i + 1], expected);
                }
            }
        }
}

TEST_F(SoundTest, APannedSoundLeavesTheOtherSide)
{
    SoundStream stream(Counting(100));
    std::vector<int16_t> samples(500);
    EXPECT_EQ(stream.Read(samples, false, -1), 200u);
    EXPECT_EQ(samples[198], 100);
    EXPECT_EQ(samples[199], 0);
}

TEST_F(SoundTest, RunsInTheGamesTimeWithoutADevice)
{
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "nothing to play";
    source.SetClip(Counting(RATE));
    source.Play(44100 / 2);
    FrameLoop::Steps(5);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.Time(), 0.75);
    source.Pause();
    FrameLoop::Steps(9);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_EQ(source.Time(), 0.75) << "it goes on where it was paused";
    FrameLoop::Step();
    EXPECT_FALSE(source.IsPlaying());

    source.SetLoop(true);
    source.SetPitch(2);
    source.Play();
    FrameLoop::Steps(11);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(source.Time(), 0.5);
    object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, WhatIsNoSoundGivesOneLineAndNone)
{
    HeardLog log;
    EXPECT_FALSE(AudioClip::FromBytes("no sound at all", "noise.ogg"));
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].starts_with("noise.ogg: ")) << log.Lines()[0];
    EXPECT_FALSE(AudioClip::Load("Sounds/Nobody"));
    EXPECT_FALSE(AudioClip::Load("Sounds/Nobody"));
    EXPECT_EQ(log.Lines().size(), 2u);
}

TEST_F(SoundTest, AllSoundsOfThePackageCanBeRead)
{
    for (const std::string& path : Package::List("Sounds", ".ogg"))
        EXPECT_TRUE(AudioClip::Load(path)) << path;
}

TEST_F(MixerTest, EightCratesInOneMomentAreNoBang)
{
    const auto crate = Hum(0.1f);
    Play(crate);
    const double alone = Hear(1);
    for (int i = 0; i < 7; ++i)
        Play(crate);
    EXPECT_GT(alone, 0.05);
    EXPECT_LT(Hear(3), alone * 1.5);

    const double before = Hear(1);
    Play(crate);
    Hear(1);
    EXPECT_GT(Hear(1), before + alone * 0.9) << "a later one is heard as it is";
}

TEST_F(MixerTest, TheSumNeverClips)
{
    for (int i = 0; i < 20; ++i)
        Play(Hum(0.5f));
    Hear(5);
    // Cut off at the top, it would be nearly 1.
    EXPECT_NEAR(Hear(10), 0.7, 0.05);
}

TEST_F(MixerTest, WhenTheDeviceIsGoneTunesGoOnAtTheNext)
{
    Play(Hum(0.2f), true);
    Play(Hum(0.3f, 9));
    Play(Hum(0.5f));
    Hear(5);
    const Mixer::Recording next;
    Hear(5);
    EXPECT_NEAR(Hear(10), 0.35, 0.05) << "the tunes alone";
}

TEST_F(MixerTest, ATuneOutlastsALongFrame)
{
    Play(Hum(0.5f), true);
    recording.Hear(0.8);
    EXPECT_NEAR(Hear(1), 0.35, 0.05);
}
