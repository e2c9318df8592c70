#include "ui/MrvPopupManager.h"
#include "base/Event.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Loading.h"
#include "foundation/GameServices.h"

// ---- Opening

bool MrvPopupManager::Show(const ComponentType& inPopupType, Callback<MrvPopup&> inCreationCallback,
                           Callback<const Hashtable&> inClosedCallback, Hashtable inParam)
{
    return Show(
        {&inPopupType, std::move(inCreationCallback), std::move(inClosedCallback), std::move(inParam)});
}

void MrvPopupManager::Reserve(const ComponentType& inPopupType, Callback<MrvPopup&> inCreationCallback,
                              Callback<const Hashtable&> inClosedCallback, Hashtable inParam)
{
    ReservedPopupData data{&inPopupType, std::move(inCreationCallback), std::move(inClosedCallback),
                           std::move(inParam)};
    if (hasNoPopup() && _loadingPopups.empty())
        return void(Show(std::move(data)));
    // One of its class would keep it from opening. What loads above nothing will be the lowest.
    const auto sameClass = std::ranges::find(_popupList, GetOpenedPopup(inPopupType));
    const auto before = sameClass != _popupList.end() || hasNoPopup() ? sameClass : _popupList.end() - 1;
    _reservedPopupDatas.emplace_back(before - _popupList.begin(), std::move(data));
}

bool MrvPopupManager::Show(ReservedPopupData inData)
{
    const ComponentType& type = *inData.popupType;
    const auto* attribute = PopupAttribute::Of(type);
    const bool isLoading =
        std::find(_loadingPopups.begin(), _loadingPopups.end(), &type) != _loadingPopups.end();
    if (!attribute)
        Log::Warning(Text::Format("{0} has no POPUP(…) in its source file", type.Name()));
    if (!attribute || isLoading || GetOpenedPopup(type) || (attribute->first_state && !hasNoPopup()))
        return false;
    if (!attribute->local) {
        LoadFromUrl({this, [=, this](Ref<SceneObject> inTemplate) { OpenPopup(inTemplate, inData); }},
                    attribute->url_path, attribute->sync);
        return true;
    }
    if (attribute->sync || _preloadedResources.contains(attribute->local_path))
        return OpenPopup(Template::Load(attribute->local_path), inData);
    _loadingPopups.push_back(&type);
    StartRoutine(Co_LoadPopup(attribute->local_path, std::move(inData)));
    return true;
}

Routine MrvPopupManager::Co_LoadPopup(std::string_view inPath, ReservedPopupData inData)
{
    Services.ShowLoading(true);
    Loading<Ref<SceneObject>> loading([=] { return Template::Load(inPath); });
    co_await loading;
    Services.ShowLoading(false);
    _preloadedResources.insert(inPath);
    std::erase(_loadingPopups, inData.popupType);
    if (!OpenPopup(loading.Result(), inData) && hasNoPopup() && _loadingPopups.empty())
        ShowReserved(0);
}

bool MrvPopupManager::OpenPopup(Ref<SceneObject> inTemplate, const ReservedPopupData& inData)
{
    const auto popup = inTemplate ? InstantiatePopup(*inData.popupType, inTemplate) : nullptr;
    if (!popup)
        return false;
    inData.creationCallback(*popup);
    popup->Open(inData.closedCallback, inData.param);
    // One without clips may be gone already.
    if (std::ranges::count(_popupList, popup))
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
    popup->_popupType = &inPopupType;
    popup->_number = ++_lastNumber;
    popup->SetSortingOrder(hasNoPopup() ? 0 : topPopup()->sortingOrder() + popup->_usableSortingLayerDapth);
    popup->SetSortingLayerName("Popup");
    popup->SetViewCamera(_viewCamera ? _viewCamera : Camera::Main());
    _popupList.push_back(popup);
    object.SetActive(false);
    return popup;
}

// ---- Closing

void MrvPopupManager::Remove(MrvPopup& inPopup, bool inIsCancelledNext, bool inIsDestroyRequired)
{
    const Ref<MrvPopup> popup = inPopup;
    const auto found = std::find(_popupList.begin(), _popupList.end(), popup);
    if (found == _popupList.end())
        return;
    const size_t depth = size_t(found - _popupList.begin());
    const bool isDialog = PopupAttribute::Of(*popup->_popupType)->queues;
    // What has opened above a dialog doesn't belong to it: the server may ask at any time whether to try
    // again.
    for (size_t above = depth + 1; above < _popupList.size(); ++above)
        if (!isDialog && _popupList[above]->_number <= inPopup._numberAtClosing) {
            _popupList[above]->Close();
            DropReserved(above);
        }
    // What waited opens before this one is gone: it lies above it, and can't be of the same class.
    if (isDialog)
        popup->_popupType = nullptr;
    if (inIsCancelledNext)
        DropReserved(depth);
    else
        ShowReserved(depth);
    std::erase(_popupList, popup);
    for (auto& [place, data] : _reservedPopupDatas)
        place -= place > depth;
    Publish(MessageClosedPopup{popup, displayedPopupCount()});
    if (inIsDestroyRequired)
        popup->sceneObject().Destroy();
    else
        _watingRemovalList.push_back(popup);
}

/// The first that can be opened, and stays.
void MrvPopupManager::ShowReserved(size_t inDepth)
{
    const auto waitsHere = [=](const auto& inReserved) { return inReserved.first == inDepth; };
    for (bool isShown = false; !isShown;) {
        const auto next = std::find_if(_reservedPopupDatas.begin(), _reservedPopupDatas.end(), waitsHere);
        if (next == _reservedPopupDatas.end())
            return;
        auto data = std::move(next->second);
        _reservedPopupDatas.erase(next);
        const ComponentType* type = data.popupType;
        isShown =
            Show(std::move(data)) && (GetOpenedPopup(*type) || std::ranges::count(_loadingPopups, type));
    }
}

void MrvPopupManager::DropReserved(size_t inDepth)
{
    std::erase_if(_reservedPopupDatas, [=](const auto& inReserved) { return inReserved.first == inDepth; });
}

void MrvPopupManager::RemoveTopPopup(bool inIsCancelledNext)
{
    if (!hasNoPopup())
        topPopup()->Close(true, inIsCancelledNext);
}

void MrvPopupManager::CloseAll(bool inIsCancelledNext)
{
    for (const auto& popup : std::vector(_popupList))
        popup->Close(true, inIsCancelledNext);
    ForgetLoading();
    // What waited for a popup that still loaded would open much later.
    if (hasNoPopup())
        _reservedPopupDatas.clear();
}

void MrvPopupManager::ForgetLoading()
{
    StopAllRoutines();
    if (!std::exchange(_loadingPopups, {}).empty())
        Services.ShowLoading(false);
}

void MrvPopupManager::Clear()
{
    for (const auto& popup : std::exchange(_popupList, {}))
        if (popup)
            popup->sceneObject().Destroy();
    _reservedPopupDatas.clear();
    _preloadedResources.clear();
    ForgetLoading();
    Sprite::UnloadUnused();
}

void MrvPopupManager::RemoveWatingRemovalList()
{
    for (const auto& popup : std::exchange(_watingRemovalList, {}))
        popup->sceneObject().Destroy();
}

// ---- What is open

Ref<MrvPopup> MrvPopupManager::secondPopup() const
{
    return _popupList.size() < 2 ? nullptr : _popupList[_popupList.size() - 2];
}

Ref<MrvPopup> MrvPopupManager::GetOpenedPopup(const ComponentType& inPopupType) const
{
    const auto found = std::find_if(_popupList.begin(), _popupList.end(),
                                    [&](const auto& inPopup) { return inPopup->_popupType == &inPopupType; });
    return found == _popupList.end() ? nullptr : *found;
}

void MrvPopupManager::OnAndroidBackButton()
{
    // A dialog lies in front of those that have opened since, when its layer does.
    const auto place = [](const Ref<MrvPopup>& inPopup) {
        return std::pair(SortingLayer(inPopup->sortingLayerName()).Place(), inPopup->sortingOrder());
    };
    if (!hasNoPopup())
        (*std::ranges::max_element(_popupList, {}, place))->OnAndroidBackbutton();
}

void MrvPopupManager::SetWorldMapUI(Ref<MrvPopup> inPopup)
{
    if (Services.IsLoading())
        return;
    if (inPopup) {
        Services.HideWorldMapBanners();
        if (const auto bars = inPopup.As<I_WorldMapUI>())
            Services.ShowWorldMapBars(bars->TopUIEnable(), bars->BottomUIEnable(), bars->Force());
    } else if (hasNoPopup() && !Services.IsStoryPlaying()) {
        Services.ShowWorldMapBars(true, true, false);
    }
}
