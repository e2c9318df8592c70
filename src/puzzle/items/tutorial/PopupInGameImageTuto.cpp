/*
 * Shows the current scene of a lesson as a page with texts and a picture, and fills itself again
 * in place while the next scene is a page too. The manager owns the position in the lesson; the
 * popup only asks it for the page and tells it to move on. It leaves with the reason for closing
 * as its answer.
 */
#include "puzzle/items/tutorial/PopupInGameImageTuto.h"
#include "base/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameImageTuto, .local_path = "Prefabs/UI/Popup/InGame/Tutorial/PopupInGameImageTuto");

using ProjectExtensions::Locale;

void PopupInGameImageTuto::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("next", _btnStart)("next_text", _btnText)("title", _txtTitle)("text", _txtContents)("picture",
                                                                                          _tutoImage);
}

void PopupInGameImageTuto::PrevOpen()
{
    MrvPopup::PrevOpen();
    SetContents();
}

void PopupInGameImageTuto::SetContents()
{
    const InGameTutoImagePopupData* page = IngameTutoManager::It().GetImagePopupData();
    // Without a page the texts and the picture stay as they were.
    if (!page)
        return;
    _txtTitle->SetText(Locale(page->TitleId));
    _btnText->SetText(Locale(page->ButtonTextId));
    _txtContents->SetText(Locale(page->DescTextId));
    if (page->Type == EIngameTutoInfoType::SKELETON) {
        _tutoImage->sceneObject().SetActive(false);
    } else if (page->Type == EIngameTutoInfoType::IMAGE) {
        // Switched on again because a `SKELETON` page before this one may have hidden it.
        _tutoImage->sceneObject().SetActive(true);
        LoadImage(page->ImagePath);
    }
}

void PopupInGameImageTuto::LoadImage(std::string_view inPath)
{
    // If loading fails, the picture of the page before stays, under the new texts.
    if (const auto sprite = Sprite::Load(inPath))
        _tutoImage->SetSprite(sprite);
    else
        Log::Error("texture is NULL");
}

void PopupInGameImageTuto::OnStartClicked()
{
    // Asked before moving on, as it looks one scene ahead. With three pages, two clicks turn the
    // page and the third closes with `LAST_PAGE`.
    if (!IngameTutoManager::It().IsNextScenePopup())
        return CloseBy(EInGameImageTutoClosedBy::LAST_PAGE);
    // Must come before `SetContents`, which reads whatever scene is current.
    IngameTutoManager::It().SetNextPopupScene();
    SetContents();
}

void PopupInGameImageTuto::OnClose()
{
    // Only this way out ends the lesson from here; after the last page the popup just answers.
    IngameTutoManager::It().CloseScene(false);
    CloseBy(EInGameImageTutoClosedBy::CLOSE_BUTTON);
}

void PopupInGameImageTuto::CloseBy(EInGameImageTutoClosedBy inReason)
{
    // The answer is set before `Exit`, so that it is in place when the popup leaves.
    _param = {{CLOSED_BY, inReason}};
    Exit();
}
