#include "engine/motion/VideoPlayer.h"
#include "engine/Template.h"

COMPONENT(VideoPlayer);

void VideoPlayer::OnStart()
{
    if (!_film && !_file.empty())
        Play();
}

void VideoPlayer::Play()
{
    if (_film)
        _film->DestroyNow();
    _film = Template::Instantiate("Films/" + _file.substr(0, _file.find('.')), sceneObject());
    _animator = _film ? _film->GetComponent<Animator>() : nullptr;
    _isPlaying = true;
}

void VideoPlayer::Show(std::string_view inFile, Callback<> onEnd)
{
    SetFile(inFile);
    sceneObject().SetActive(true);
    Ended.Clear();
    Ended.Add(std::move(onEnd));
    Play();
}

void VideoPlayer::Pause()
{
    _isPlaying = false;
    if (_animator)
        _animator->Stop();
}

void VideoPlayer::OnUpdate()
{
    if (!_isPlaying || (_animator && _animator->StateTime() < 1))
        return;
    _isPlaying = false;
    Ended();
}
