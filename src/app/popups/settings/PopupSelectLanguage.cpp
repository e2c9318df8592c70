/*
 * Keeps the choice of a language in the items themselves: the enabled imgSelected is the one
 * record of what is marked. Opening marks the saved language, a touch on an item moves the mark,
 * and confirming reads it back into the popup's parameters. Saving is a separate static step that
 * confirming doesn't take.
 */
#include "app/popups/settings/PopupSelectLanguage.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Image.h"
#include "ui/PopupAttribute.h"

using Language = PopupSelectLanguage::Language;

POPUP(PopupSelectLanguage, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupSelectLanguage");
COMPONENT(LanguageSelectItem);

Language PopupSelectLanguage::GetSavedUserLanguage()
{
    // Stored as the number of the enum value, KO being 1 and ZH 2, so reordering Language would
    // change what saved settings mean. Without a saved value it is KO.
    return Language(Preferences::GetInt(KLanguage, int(Language::KO)));
}

void PopupSelectLanguage::SaveSelectedUserLanguage(Language language)
{
    Preferences::Set(KLanguage, int(language));
}

void PopupSelectLanguage::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_confirm", BTN_confirm)("languageItems", languageItems);
}

void PopupSelectLanguage::PrevOpen()
{
    MrvPopup::PrevOpen();
    SelectItem(GetSavedUserLanguage());
}

void PopupSelectLanguage::SelectItem(Language language)
{
    // Goes through the whole list, so marking one language also clears the mark before it. A
    // language without an item leaves nothing marked.
    for (const auto& item : languageItems)
        item->imgSelected->SetEnabled(item->language == language);
}

void PopupSelectLanguage::UnselectAllItem()
{
    for (const auto& item : languageItems)
        item->imgSelected->SetEnabled(false);
}

void PopupSelectLanguage::OnTouchItem(Language language)
{
    // NONE is what an item has when its template sets no language. Ignoring it keeps the present
    // mark.
    if (language != Language::NONE)
        SelectItem(language);
}

Ref<LanguageSelectItem> PopupSelectLanguage::Marked() const
{
    const auto found =
        std::ranges::find_if(languageItems, [](auto& each) { return each->imgSelected->IsEnabled(); });
    // The first marked item counts, and null stands for none; both callers turn that into their
    // own empty value.
    return found == languageItems.end() ? nullptr : *found;
}

Language PopupSelectLanguage::SelectedItem() const
{
    return Marked() ? Marked()->language : Language::NONE;
}

Asset<Sprite> PopupSelectLanguage::SelectedItemFlag() const
{
    return Marked() ? Marked()->GetFlgSprite() : nullptr;
}

void PopupSelectLanguage::OnButtonEvent(Ref<Button> inButton)
{
    // Other buttons close the popup without setting the two parameters, so whoever opened it can
    // tell a choice from a cancel. They are set before Close, while the items can still be asked.
    if (inButton == BTN_confirm) {
        SetParam("USER_LANG", SelectedItem());
        SetParam("USER_FLAG", SelectedItemFlag());
    }
    Close();
}

void LanguageSelectItem::Fields(FieldList& f)
{
    f("imgSelected", imgSelected)("language", language);
}

Asset<Sprite> LanguageSelectItem::GetFlgSprite() const
{
    // The flag is the Image beside this component, not imgSelected, which is the mark.
    return GetComponent<Image>()->GetSprite();
}
