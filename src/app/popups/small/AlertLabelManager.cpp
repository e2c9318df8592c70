/*
 * Writes a text on a label found by name, then fades it out over two seconds.
 */
#include "app/popups/small/AlertLabelManager.h"
#include "engine/Scenes.h"
#include "engine/motion/Tween.h"

AlertLabelManager& AlertLabelManager::it()
{
    static AlertLabelManager instance;
    return instance;
}

void AlertLabelManager::ShowAlert(std::string_view inText)
{
    // Looked up again whenever the reference is empty, so the scene must hold an object
    // "AlertLabel" with a Label.
    if (!_labelText)
        _labelText = Scenes::FindObject("AlertLabel")->GetComponent<Label>();
    _labelText->SetText(inText);
    // The fade before has left the label transparent, so it is made opaque before the next one
    // starts.
    _labelText->SetAlpha(1);
    Tween::Fade(*_labelText, 0, 2).SetEase(EEase::LINEAR);
}
