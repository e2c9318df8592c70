#pragma once
#include "crosspromo/data/Rows.h"
#include "crosspromo/popup/UIMono.h"

namespace CrossPromotion {
/// A small gift that tells of the special offer; its speech bubble comes and goes. The template is
/// "Prefabs/CrossPromotion/Badge".
class Badge : public UIMono {
public:
    enum class IMG { Bg, box_front, text, speechbubble, gameIcon, time_bg, Max };
    enum class BTN { collider };
    enum class TXT { speech, time, time_clock, Max };
    Image& Item(IMG inId) const { return *m_Img[size_t(inId)]; }
    Label& Item(TXT inId) const { return *m_Txt[size_t(inId)]; }

    /// Without an offer it only has its bubble.
    void SetInfo(Callback<> inOnButtonClicked, Callback<> inOnTimerEnd, const Static::SpecialOffer* inOffer);
    void OnButtonEvent(int inButtonId) override;
    /// Lets go of the game's icon.
    void Dispose();
    void Fields(FieldList& f) override;

protected:
    void OnShow() override;

private:
    void OnGameIcon(const std::string& inUrl, const Asset<Texture>& inPicture);
    Routine Co_Timer();
    Routine Co_ScaleAnimation();

    std::vector<Asset<Sprite>> m_LabelSprite;
    Callback<> OnButtonClicked, OnTimerEnd;
    std::string _gameIconUrl;
    DateTime _end_UTC_Time;
    /// Stays set while the badge is hidden.
    bool _timerUpdate = false;
    RoutineHandle _timer;
};
} // namespace CrossPromotion
