#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class VideoPlayer;

/// The film that new players see first. After a few seconds it can be skipped.
class IntroManager : public MRVBehaviour, public ButtonListener {
public:
    void OnNextScene();
    void OnButtonEvent(Ref<Button>) override { OnNextScene(); }
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;

private:
    void OnSkipButton();

    Ref<Button> _btnSkip;
    Ref<VideoPlayer> _video;
    bool _next = false;
};
