#include "ui/SoundManager.h"
#include "foundation/MrvSingletonManager.h"

SoundManager& SoundManager::Instance()
{
    return *MrvSingletonManager::Get<SoundManager>();
}

Ref<SoundSource> SoundManager::Play(std::string_view inClip, std::string_view, uint64_t inMilliseconds)
{
    const auto clip = AudioClip::Load("Sounds/" + std::string(inClip));
    if (!clip)
        return nullptr;
    const auto sources = sceneObject().GetComponentsBelow<SoundSource>();
    const auto free = std::find_if(sources.begin(), sources.end(),
                                   [](const auto& inSource) { return !inSource->IsPlaying(); });
    const Ref<SoundSource> source = free == sources.end() ? AddComponent<SoundSource>() : *free;
    source->SetClip(clip);
    source->Play(inMilliseconds * 441 / 10);
    return source;
}

Ref<SoundSource> SoundManager::PlayWithClipAtGroup(std::string_view inClipAtGroup, uint64_t inMilliseconds)
{
    const size_t at = inClipAtGroup.find('@');
    return Play(inClipAtGroup.substr(0, at),
                at == std::string_view::npos ? "no_group" : inClipAtGroup.substr(at + 1), inMilliseconds);
}
