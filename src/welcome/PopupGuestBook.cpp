/*
 * Trades values with its caller through the popup's parameters: the name is filled in on opening
 * and written back when its editing ends, and a button stores its choice before it closes the
 * popup. The music toggle acts at once.
 */
#include "welcome/PopupGuestBook.h"
#include "ui/PopupAttribute.h"
#include "ui/SoundManager.h"

POPUP(PopupGuestBook, .local_path = "Prefabs/Welcome/PopupGuestBook");

void PopupGuestBook::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("IF_name", _name)("TGL_music", _music);
}

void PopupGuestBook::PrevOpen()
{
    MrvPopup::PrevOpen();
    _name->SetText(GetParam<std::string>("guest"));
    _music->SetOnSilently(SoundManager::Instance().IsBGMOn());
}

// The rows are named after the friends.
void PopupGuestBook::OnButtonEvent(Ref<Button> inButton)
{
    SetParam("friend", inButton->sceneObject().Parent()->Name());
    Exit();
}

void PopupGuestBook::OnInputFieldEnd(Ref<InputField> inField)
{
    SetParam("guest", inField->GetText());
}

void PopupGuestBook::OnToggleEvent(Ref<Toggle> inToggle)
{
    SoundManager::Instance().TurnBGMOn(inToggle->IsOn());
}
