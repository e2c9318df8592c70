#pragma once
#include "base/Event.h"
#include "engine/motion/Animator.h"

/// Plays a film below its object. The game draws its films itself: "RobotCleanerOpening.mp4" is the template
/// "Films/RobotCleanerOpening", and it is over when the first state of its animation machine is. One that is
/// missing ends on the next frame, so that nobody waits for it for ever.
class VideoPlayer : public Component {
public:
    void SetFile(std::string_view inFile) { _file = inFile; }
    /// From the beginning. A film that the template names starts by itself.
    void Play();
    /// Switches its object on and plays that film, of whose end nobody else hears.
    void Show(std::string_view inFile, Callback<> onEnd);
    /// The picture stands still until the next Play.
    void Pause();
    /// The film has come to its end; its last picture stays.
    Event<> Ended;

    void Fields(FieldList& f) override { f("file", _file); }

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    std::string _file;
    Ref<SceneObject> _film;
    Ref<Animator> _animator;
    bool _isPlaying = false;
};
