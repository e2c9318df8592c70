#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class VideoPlayer;

/// Plays a film in a stage.
class InGameVideoHandler : public MRVBehaviour {
public:
    void Play(std::string_view inFileName, Callback<> onEnd);
    void Fields(FieldList& f) override;

private:
    Ref<VideoPlayer> _video;
};
