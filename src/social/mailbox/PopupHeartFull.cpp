/*
 * Holds the heart figure still while the popup opens and starts its entrance once the popup is
 * open.
 */
#include "social/mailbox/PopupHeartFull.h"
#include "engine/motion/Figure.h"
#include "ui/PopupAttribute.h"

POPUP(PopupHeartFull, .local_path = "Prefabs/UI/Popup/WorldMap/HeartBox/PopupHeartFull");

void PopupHeartFull::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("m_spine", m_spine);
}

void PopupHeartFull::PrevOpen()
{
    MrvPopup::PrevOpen();
    m_spine->SetTimeScale(0);
    m_spine->SetAnimation("start1", false);
    // Queued behind start1, so the loop begins when the entrance has played.
    m_spine->AddAnimation("idle1", true);
}

void PopupHeartFull::PostOpen()
{
    m_spine->SetTimeScale(1);
}
