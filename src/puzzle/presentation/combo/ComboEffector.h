#pragma once
#include "base/Ref.h"

class ComboCharacterEffect;

/// Has the friends cheer a chain: Brumble one of two blocks, Tundo one of three, all of them any longer one.
class ComboEffector : public Tracked {
public:
    /// Takes them from the counters around the board. Who tries out a stage goes without.
    void Init();
    /// Nothing while they are still cheering.
    void Show(int inCount);
    void OnShowed() { _isDisplaying = false; }
    void Clear() { _isDisplaying = false; }

    void PlayBrumSound(bool isOnlyBrum);
    void PlayTundoSound(bool isOnlyTundo);
    void PlayPokkoSound();

private:
    void PlayLater(float inSeconds, const char* inClip);

    Ref<ComboCharacterEffect> _brumEffect, _tundoEffect, _pokkasticEffect;
    bool _isDisplaying = false;
};
