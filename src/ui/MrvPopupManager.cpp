#include "ui/MrvPopupManager.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/FrameLoop.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Loading.h"
#include "engine/interface/InputField.h"
#include "foundation/GameServices.h"

// ---- Opening

bool MrvPopupManager::Show(ReservedPopupData inData)
{
    return CreatePopup(_entries.emplace_back(std::make_shared<Entry>(Entry{std::move(inData)})));
}

void MrvPopupManager::Reserve(ReservedPopupData inData)
{
    const auto entry = std::make_shared<Entry>(Entry{std::move(inData)});
    if (_isEnding && !PopupAttribute::IsQuestion(*entry->popupType))
        return;
    // It waits for the popup on top, or for the one that loads and will be there. But when one of its own
    // class is open it waits for that one, which would keep it from opening.
    for (const auto& other : _entries)
        if (!other->before && (!entry->before || entry->before->popupType != entry->popupType))
            entry->before = other;
    _entries.push_back(entry);
    if (!entry->before)
        CreatePopup(entry);
}

bool MrvPopupManager::CreatePopup(std::shared_ptr<Entry> inEntry)
{
    const auto* attribute = PopupAttribute::Of(*inEntry->popupType);
    if (!attribute)
        Log::Warning(Text::Format("{0} has no POPUP(…) in its source file", inEntry->popupType->Name()));
    const auto isInTheWay = [&](auto& inOther) {
        return inOther != inEntry && !inOther->before && inOther->popupType == inEntry->popupType;
    };
    if (!attribute || (attribute->first_state && !hasNoPopup()) ||
        std::ranges::any_of(_entries, isInTheWay)) {
        std::erase(_entries, inEntry);
        return false;
    }
    inEntry->before = nullptr;
    const std::string_view path = attribute->local_path;
    if (attribute->local && (attribute->sync || _preloadedResources.contains(path)))
        return PutOnTop(inEntry, Template::Load(path));
    if (attribute->local)
        StartRoutine(LoadPopupAsync(inEntry, path));
    else
        LoadFromUrl({this, [=, this](Ref<SceneObject> inTemplate) { PutOnTop(inEntry, inTemplate); }},
                    attribute->url_path, attribute->sync);
    return true;
}

Routine MrvPopupManager::LoadPopupAsync(std::shared_ptr<Entry> inEntry, std::string_view inPath)
{
    Services.ShowLoading(true);
    Loading<Ref<SceneObject>> loading([=] { return Template::Load(inPath); });
    co_await loading;
    // The popup's large sheets are decoded beside the game, one after the other: an empty job that is asked
    // for now is done after them.
    Loading<bool> sheets([] { return true; }, [] {});
    co_await sheets;
    Services.ShowLoading(false);
    _preloadedResources.insert(inPath);
    PutOnTop(inEntry, loading.Result());
}

bool MrvPopupManager::PutOnTop(std::shared_ptr<Entry> inEntry, Ref<SceneObject> inTemplate)
{
    const auto popup = inTemplate ? InstantiatePopup(*inEntry->popupType, *inTemplate) : nullptr;
    if (!popup) {
        Leave(inEntry, false);
        return false;
    }
    std::erase(_entries, inEntry);
    _entries.push_back(inEntry);
    inEntry->popup = popup;

    inEntry->creationCallback(*popup);
    popup->Open(inEntry->closedCallback, inEntry->param);
    // A popup without clips may have closed already.
    if (Lists::Has(_entries, inEntry))
        Publish(MessageOpenedPopup{popup, displayedPopupCount()});
    return true;
}

Ref<MrvPopup> MrvPopupManager::InstantiatePopup(const ComponentType& inPopupType, SceneObject& inTemplate)
{
    SceneObject& object = inTemplate.Copy(&sceneObject());
    object.SetActive(false);
    const auto popup = object.GetComponent(inPopupType.Name()).As<MrvPopup>();
    if (!popup) {
        Log::Error(Text::Format("the template '{0}' has no {1}", object.Name(), inPopupType.Name()));
        object.Destroy();
        return nullptr;
    }
    popup->_popupManager = this;
    popup->SetSortingOrder(hasNoPopup() ? 0 : topPopup()->sortingOrder() + popup->_usableSortingLayerDapth);
    popup->SetSortingLayerName("Popup");
    popup->SetViewCamera(_viewCamera ? _viewCamera : Camera::Main());
    return popup;
}

// ---- Closing

void MrvPopupManager::Remove(MrvPopup& inPopup, bool inIsCancelledNext, bool inIsDestroyRequired)
{
    const Ref<MrvPopup> popup = inPopup;
    const auto found = std::ranges::find(_entries, popup, &Entry::popup);
    if (found == _entries.end())
        return;
    const auto entry = *found;
    // What lay above the popup when it began to close goes along. But above a question lies what has nothing
    // to do with it: the server may ask at any time whether to try again.
    for (const auto& above : Entries(found + 1, _entries.end()))
        if (above->popup && !PopupAttribute::IsQuestion(*entry->popupType) &&
            Lists::Has(inPopup._others, above->popup)) {
            above->popup->Close();
            std::erase_if(_entries, [&](auto& inOther) { return inOther->before == above; });
        }
    Leave(entry, inIsCancelledNext);
    Publish(MessageClosedPopup{popup, displayedPopupCount()});
    if (inIsDestroyRequired)
        popup->sceneObject().Destroy();
    else
        _watingRemovalList.push_back(popup);
}

/// Takes an entry out of the list. Of those that waited for it, the first that can be opened follows, and the
/// others then wait for that one. A popup of the same class can't: the one that closes still counts as open,
/// unless it is a question.
void MrvPopupManager::Leave(std::shared_ptr<Entry> inEntry, bool inIsCancelledNext)
{
    if (PopupAttribute::IsQuestion(*inEntry->popupType))
        std::erase(_entries, inEntry);
    const auto waits = [&](auto& inOther) { return inOther->before == inEntry; };
    if (inIsCancelledNext)
        std::erase_if(_entries, waits);
    // A popup that opens may reserve others or close all, so the list is searched anew each time.
    const auto first = [&] { return std::ranges::find_if(_entries, waits); };
    for (auto next = first(); next != _entries.end(); next = first())
        if (const auto opened = *next; CreatePopup(opened) && Lists::Has(_entries, opened))
            for (const auto& other : _entries)
                if (waits(other))
                    other->before = opened;
    std::erase(_entries, inEntry);
}

void MrvPopupManager::RemoveTopPopup(bool inIsCancelledNext)
{
    if (!hasNoPopup())
        topPopup()->Close(true, inIsCancelledNext);
}

void MrvPopupManager::CloseAll(bool inIsCancelledNext)
{
    // Of those that wait, only questions may still come, and only behind a popup that is open.
    std::erase_if(_entries, [=](auto& inEntry) {
        return inEntry->before && (inIsCancelledNext || !PopupAttribute::IsQuestion(*inEntry->popupType) ||
                                   !inEntry->before->popup);
    });
    StopLoading();
    for (const auto& popup : Popups()) {
        popup->_callback = {this, [=, this, opener = popup->_callback](const Hashtable& inParam) {
                                _isEnding = true;
                                FrameLoop::Guard([&] { opener(inParam); });
                                _isEnding = false;
                            }};
        popup->Close(true, inIsCancelledNext);
    }
}

void MrvPopupManager::Clear()
{
    StopLoading();
    for (const auto& popup : Popups())
        popup->sceneObject().Destroy();
    _entries.clear();
    _preloadedResources.clear();
    Sprite::UnloadUnused();
}

void MrvPopupManager::StopLoading()
{
    StopAllRoutines();
    if (std::erase_if(_entries, [](auto& inEntry) { return !inEntry->before && !inEntry->popup; }))
        Services.ShowLoading(false);
}

void MrvPopupManager::RemoveWatingRemovalList()
{
    for (const auto& popup : std::exchange(_watingRemovalList, {}))
        popup->sceneObject().Destroy();
}

// ---- What there is

std::vector<Ref<MrvPopup>> MrvPopupManager::Popups() const
{
    std::vector<Ref<MrvPopup>> popups;
    for (const auto& entry : _entries)
        if (entry->popup)
            popups.push_back(entry->popup);
    return popups;
}

Ref<MrvPopup> MrvPopupManager::GetOpenedPopup(const ComponentType& inPopupType) const
{
    for (const auto& entry : _entries)
        if (entry->popup && entry->popupType == &inPopupType)
            return entry->popup;
    return nullptr;
}

void MrvPopupManager::OnAndroidBackButton()
{
    // Whoever types ends only that: what he has written would be gone with its form.
    if (InputField::IsTyping())
        return;
    const auto place = [](const Ref<MrvPopup>& inPopup) {
        return std::tuple(!inPopup->popupCanvas()->ViewCamera(),
                          SortingLayer(inPopup->sortingLayerName()).Place(), inPopup->sortingOrder());
    };
    const auto popups = Popups();
    const auto front = std::ranges::max_element(popups, {}, place);
    // While it opens it can't be answered yet, and while it closes it has been.
    if (front != popups.end() && !(*front)->_animating)
        (*front)->OnAndroidBackbutton();
}
