#pragma once
#include "engine/sound/AudioClip.h"

/// Lets a stream be heard. On a machine without a sound device it is silent.
class Voice {
public:
    explicit Voice(SoundStream inStream);
    ~Voice();
    Voice(const Voice&) = delete;

    struct Manner {
        float volume, pitch, pan;
        bool isLoop, isPaused;
    };
    /// To be called when it starts and in each frame: hands the device what comes next, some time ahead.
    void Speak(const Manner& inManner);

private:
    static constexpr size_t PIECES = 16;
    /// In seconds, each.
    static constexpr double PIECE = 0.125;
    /// Takes its place on the device that is there now.
    void Settle();
    void AddPiece(const Manner& inManner);

    SoundStream _stream;
    /// What is below belongs to this device.
    int _device = 0;
    uint32_t _source = 0;
    std::array<uint32_t, PIECES> _pieces{};
    /// Those that the device is done with.
    std::vector<uint32_t> _free;
    bool _isAtEnd = false;
};
