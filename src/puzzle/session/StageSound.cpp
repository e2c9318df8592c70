#include "puzzle/session/StageSound.h"
#include "engine/sound/SoundSource.h"
#include "puzzle/board/InGameObjectPool.h"

// The next one in turn, whatever it still plays.
void StageSound::Play(std::string_view inClip)
{
    static std::array<Ref<SoundSource>, 12> voices;
    static size_t turn = 0;
    Ref<SoundSource>& voice = voices[turn++ % voices.size()];
    if (!voice)
        voice = InGameObjectPool::It().AddComponent<SoundSource>();
    voice->SetClip(AudioClip::Load("Sounds/" + std::string(inClip)));
    voice->Play();
}
