#pragma once
#include "engine/draw/Sprite.h"
#include "ui/MrvPopup.h"

class Image;
class LanguageSelectItem;

/// Lets the player pick a language. When he confirms, it leaves "USER_LANG", a `Language`, and "USER_FLAG",
/// the sprite of its item; what follows from it is up to who opened it.
class PopupSelectLanguage : public MrvPopup {
public:
    enum class Language { NONE, KO, ZH, JP, EN, FR, PO, DE, ES, PY };
    static constexpr const char* KLanguage = "KLANGUAGE";

    static Language GetSavedUserLanguage();
    static void SaveSelectedUserLanguage(Language language);

    void SelectItem(Language language);
    void UnselectAllItem();
    void OnTouchItem(Language language);
    /// NONE, and no sprite, when none is marked.
    Language SelectedItem() const;
    Asset<Sprite> SelectedItemFlag() const;

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<LanguageSelectItem> Marked() const;

    Ref<Button> BTN_confirm;
    std::vector<Ref<LanguageSelectItem>> languageItems;
};

/// One language of that popup. The image on its own object is its flag.
class LanguageSelectItem : public Component {
public:
    void OnTouchItem() { sceneObject().GetComponentAbove<PopupSelectLanguage>()->OnTouchItem(language); }
    Asset<Sprite> GetFlgSprite() const;

    Ref<Image> imgSelected;
    PopupSelectLanguage::Language language{};

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnTouchItem", &LanguageSelectItem::OnTouchItem); }
};
