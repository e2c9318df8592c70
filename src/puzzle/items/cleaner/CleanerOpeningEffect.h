#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class VideoPlayer;

/// The film in which the robot cleaner arrives, over the whole screen.
class CleanerOpeningEffect : public MRVBehaviour {
public:
    /// At its end it starts the stage's tune and goes away.
    void PlayVideo(Callback<> onEnd);
    /// Another film, at whose end it only calls back.
    void PlayVideo(std::string_view inFileName, Callback<> onEnd);
    void OnVideoComplete();

    void Fields(FieldList& f) override;

private:
    Ref<VideoPlayer> _video;
    Callback<> _callback;
};
