/*
 * Instantiates a cut scene from a bundle below the pivot and plays its numbered animations in
 * turn. Each completed animation calls OnNext, which starts the next cut or closes the popup.
 */
#include "story/panels/PopupCutScene.h"
#include "base/Log.h"
#include "engine/motion/Figure.h"
#include "ui/PopupAttribute.h"
#include "worldmap/map/TownAssets.h"

POPUP(PopupCutScene, .local_path = "Prefabs/UI/Popup/WorldMap/CutScene/PopupCutScene");

void PopupCutScene::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_pivot", _pivot);
}

void PopupCutScene::PostOpen()
{
    const auto name = GetParam<std::string>(EParam::S_PREFAB_NAME);
    const auto scene =
        TownAssets::Instantiate(GetParam<std::string>(EParam::S_ASSETBUNDLE_PATH), name, _pivot);
    // Also fills _skeleton, which stays empty on failure, so that OnNext does nothing.
    if (!scene || !(_skeleton = scene->GetComponentBelow<Figure>())) {
        Log::Error("There is no cut scene " + name);
        return Exit();
    }
    scene->rectTransform().SetAnchoredPosition({});
    const auto canvas = scene->GetOrAddComponent<Canvas>();
    canvas->SetOverridesSorting(true);
    canvas->SetSortingLayer(sortingLayerName());
    canvas->SetSortingOrder(sortingOrder() + 1);
    _skeleton->Reset();
    _skeleton->Completed.Add(this, [this](const std::string&) { OnNext(); });
    _skeleton->SetAnimation(Cut(_animationIndex), false);
}

void PopupCutScene::OnNext()
{
    if (!_skeleton || _complete)
        return;
    // With "cut1" and "cut2" only, the first call finds "cut2" and plays it; the second misses
    // "cut3" and exits. _complete then turns further calls away.
    _complete = !_skeleton->HasAnimation(Cut(_animationIndex + 1));
    _complete ? Exit() : _skeleton->SetAnimation(Cut(++_animationIndex), false);
}
