#include "ui/MrvPopupManager.h"
#include "base/Event.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/FrameLoop.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Loading.h"
#include "foundation/GameServices.h"

namespace {
bool IsQuestion(const ReservedPopupData& inData)
{
    const auto* attribute = PopupAttribute::Of(*inData.popupType);
    return attribute && attribute->question;
}
} // namespace

// ---- Opening

bool MrvPopupManager::Show(ReservedPopupData inData)
{
    return Open(_entries.emplace_back(std::make_shared<Entry>(Entry{std::move(inData)})));
}

void MrvPopupManager::Reserve(ReservedPopupData inData)
{
    const auto entry = std::make_shared<Entry>(Entry{std::move(inData)});
    if (_isEnding && !IsQuestion(*entry))
        return;
    // For the top, or what will be the top; but one of its class would keep it from opening.
    for (const auto& other : _entries)
        if ((other->state == Entry::LOADING || other->state == Entry::OPEN) &&
            (!entry->before || entry->before->popupType != entry->popupType))
            entry->before = other;
    _entries.push_back(entry);
    if (!entry->before)
        Open(entry);
}

bool MrvPopupManager::Open(std::shared_ptr<Entry> inEntry)
{
    const auto* attribute = PopupAttribute::Of(*inEntry->popupType);
    if (!attribute)
        Log::Warning(Text::Format("{0} has no POPUP(…) in its source file", inEntry->popupType->Name()));
    const auto isInTheWay = [&](auto& inOther) {
        const bool isThere =
            inOther->state == Entry::GONE ? !attribute->question : inOther->state != Entry::WAITING;
        return isThere && inOther->popupType == inEntry->popupType;
    };
    if (!attribute || (attribute->first_state && !hasNoPopup()) ||
        std::ranges::any_of(_entries, isInTheWay)) {
        std::erase(_entries, inEntry);
        return false;
    }
    inEntry->state = Entry::LOADING;
    inEntry->before = nullptr;
    const std::string_view path = attribute->local_path;
    if (attribute->local && (attribute->sync || _preloadedResources.contains(path)))
        return PutOnTop(inEntry, Template::Load(path));
    if (attribute->local)
        StartRoutine(Co_Load(inEntry, path));
    else
        LoadFromUrl({this, [=, this](Ref<SceneObject> inTemplate) { PutOnTop(inEntry, inTemplate); }},
                    attribute->url_path, attribute->sync);
    return true;
}

Routine MrvPopupManager::Co_Load(std::shared_ptr<Entry> inEntry, std::string_view inPath)
{
    Services.ShowLoading(true);
    Loading<Ref<SceneObject>> loading([=] { return Template::Load(inPath); });
    co_await loading;
    Services.ShowLoading(false);
    _preloadedResources.insert(inPath);
    PutOnTop(inEntry, loading.Result());
}

bool MrvPopupManager::PutOnTop(std::shared_ptr<Entry> inEntry, Ref<SceneObject> inTemplate)
{
    const auto popup = inTemplate ? InstantiatePopup(*inEntry->popupType, inTemplate) : nullptr;
    if (!popup) {
        Leave(inEntry, false);
        return false;
    }
    std::erase(_entries, inEntry);
    _entries.push_back(inEntry);
    inEntry->state = Entry::OPEN;
    inEntry->popup = popup;

    inEntry->creationCallback(*popup);
    popup->Open(inEntry->closedCallback, inEntry->param);
    // One without clips may be gone already.
    if (Lists::Has(_entries, inEntry))
        Publish(MessageOpenedPopup{popup, displayedPopupCount()});
    return true;
}

Ref<MrvPopup> MrvPopupManager::InstantiatePopup(const ComponentType& inPopupType, Ref<SceneObject> inTemplate)
{
    SceneObject& object = inTemplate->Copy(&sceneObject());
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
    object.SetActive(false);
    return popup;
}

// ---- Closing

/// What closes with it: all that lies above it now, but nothing closes with a question. The server may ask at
/// any time whether to try again.
std::vector<Ref<MrvPopup>> MrvPopupManager::Above(const MrvPopup& inPopup) const
{
    std::vector<Ref<MrvPopup>> above;
    bool isAbove = false;
    for (const auto& entry : _entries) {
        if (isAbove && entry->popup)
            above.push_back(entry->popup);
        isAbove |= entry->popup.Get() == &inPopup && !IsQuestion(*entry);
    }
    return above;
}

void MrvPopupManager::Remove(MrvPopup& inPopup, bool inIsCancelledNext, bool inIsDestroyRequired)
{
    const Ref<MrvPopup> popup = inPopup;
    const auto found = std::ranges::find(_entries, popup, &Entry::popup);
    if (found == _entries.end())
        return;
    const auto entry = *found;
    for (const auto& above : inPopup._above)
        if (above) {
            above->Close();
            std::erase_if(_entries,
                          [&](auto& inOther) { return inOther->before && inOther->before->popup == above; });
        }
    Leave(entry, inIsCancelledNext);
    Publish(MessageClosedPopup{popup, displayedPopupCount()});
    if (inIsDestroyRequired)
        popup->sceneObject().Destroy();
    else
        _watingRemovalList.push_back(popup);
}

/// Of those that waited for it, the first that can be opened follows. The others wait for that one.
void MrvPopupManager::Leave(std::shared_ptr<Entry> inEntry, bool inIsCancelledNext)
{
    inEntry->state = Entry::GONE;
    std::shared_ptr<Entry> next;
    for (const auto& waiting : Entries(_entries))
        if (waiting->state != Entry::WAITING || waiting->before != inEntry)
            continue;
        else if (inIsCancelledNext)
            std::erase(_entries, waiting);
        else if (next)
            waiting->before = next;
        else if (Open(waiting) && Lists::Has(_entries, waiting))
            next = waiting;
    std::erase(_entries, inEntry);
}

void MrvPopupManager::RemoveTopPopup(bool inIsCancelledNext)
{
    if (!hasNoPopup())
        topPopup()->Close(true, inIsCancelledNext);
}

void MrvPopupManager::CloseAll(bool inIsCancelledNext)
{
    // Only a question may still come, and none that would wait for what doesn't.
    std::erase_if(_entries, [=](auto& inEntry) {
        return inEntry->state == Entry::WAITING &&
               (inIsCancelledNext || !IsQuestion(*inEntry) || inEntry->before->state == Entry::LOADING);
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
    if (std::erase_if(_entries, [](auto& inEntry) { return inEntry->state == Entry::LOADING; }))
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
    const auto place = [](const Ref<MrvPopup>& inPopup) {
        return std::tuple(!inPopup->popupCanvas()->ViewCamera(),
                          SortingLayer(inPopup->sortingLayerName()).Place(), inPopup->sortingOrder());
    };
    if (const auto popups = Popups(); !popups.empty())
        (*std::ranges::max_element(popups, {}, place))->OnAndroidBackbutton();
}
