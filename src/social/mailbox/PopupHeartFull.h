#pragma once
#include "ui/MrvPopup.h"

class Figure;

/// Tells the player that he has no room for the hearts in his mailbox.
class PopupHeartFull : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    Ref<Figure> m_spine;
};
