/*
 * Darkens the stage, cuts holes over cells and goals, lifts the widgets that a scene uses, and
 * places bubble and finger. A new dark first clears what the last scene left, then adds each hole
 * together with its rim to one list, whose order the later placing relies on. Every late update
 * fits the layers to the board again, follows the goals and fades the rims with the dark. Lifted
 * widgets are remembered until they are dropped, at the next clearing or at the close.
 */
#include "puzzle/items/tutorial/IngameTutorialLayer.h"
#include "base/Lists.h"
#include "engine/Template.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/items/tutorial/InGameTutoBubble.h"
#include "puzzle/items/tutorial/InGameTutoFinger.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/hud/InGameStageInfo.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/presentation/hud/WidgetLift.h"

COMPONENT(IngameTutorialLayer);

using namespace InGameTutorialUIMask;

namespace {
// Also the measure for the rims: while the dark has faded in to 0.4, they stand at 0.4 / 0.8 =
// 0.5.
constexpr float DARKNESS = 0.8f;

bool HasHoleAt(const IngameTutorialLayer::Holes& inHoles, int inIndex)
{
    return inIndex >= 0 && std::ranges::count(inHoles, inIndex, &InGameTutoPunchInfoData::Index) > 0;
}

// Any number but `CLEANER_UI` gives the axe's widget, so callers must pass one of the two.
// `_lifted` holds no others.
SceneObject& WidgetOf(int inId)
{
    const InGameUI& hud = *LayerManager::It().InGameUI;
    return inId == CLEANER_UI ? hud.CleanerGaugeUI()->sceneObject() : hud.ItemRemoveAtInfo()->sceneObject();
}

const SceneObject& MaskOfGoals()
{
    return LayerManager::It().InGameUI->StageInfo()->MissionPanelMask()->sceneObject();
}
} // namespace

void IngameTutorialLayer::Fields(FieldList& f)
{
    f("holes", _maskLayer)("rims", _rimLayer)("hand", _fingerLayer)("hole", _maskTemplate);
    f("seam", _crackMaskTemplate)("rim", _rimTemplate)("dark", _dimmedImage)("finger", _tutoFinger);
}

void IngameTutorialLayer::OnLateUpdate()
{
    // Comes before the goals' hole is placed, which is given in the world's measures and needs a
    // layer that matches them.
    AlignWithBoard();
    if (_isOverGoals)
        PlaceOverGoals();
    _rimLayer->GetComponent<CanvasGroup>()->SetAlpha(_dimmedImage->Alpha() / DARKNESS);
}

// A unit of the canvas is more or less than one of the board, by the shape of the screen.
void IngameTutorialLayer::AlignWithBoard()
{
    for (const auto& layer : {_maskLayer, _rimLayer, _fingerLayer}) {
        // Undoes the scale of the canvas: at a world scale of 0.5 the layers get 2, and a unit in
        // them is one of the world again.
        layer->transform().SetLocalScale(1 / transform().World().Scale().x);
        layer->transform().SetPosition({0, 0, transform().Position().z});
    }
}

// ---- The dark

void IngameTutorialLayer::ShowDimmedLayer(Holes inPunchData, bool isConnectedDimmed)
{
    // Needs the new holes before they are placed, to know which lifted widgets the next scene goes
    // on with.
    Clear(inPunchData, isConnectedDimmed);
    AlignWithBoard();
    _maskLayer->SetActive(true);
    if (!isConnectedDimmed) {
        // A fade that still runs, such as the one from `HideDimmedLayer`, would work against the
        // new one. A connected scene leaves it running.
        Tween::KillAll(*_dimmedImage);
        _dimmedImage->SetAlpha(0);
        Tween::Fade(*_dimmedImage, DARKNESS, DIMMED_LAYER_FADE_TIME);
    }

    // Numbers from `CELL_COUNT` on stand for the interface, so sorting puts the goals behind all
    // cells. Their hole and rim must be the last pair, because `PlaceOverGoals` moves the last
    // pair in every late update.
    std::ranges::stable_sort(inPunchData, {}, &InGameTutoPunchInfoData::Index);
    for (const InGameTutoPunchInfoData& hole : inPunchData) {
        if (hole.Index >= CELL_COUNT) {
            AddMaskOnUI(hole.Index);
            continue;
        }
        const Vec2 place = Coordinate::ToBlockPosition(hole.Index);
        AddHole(*_maskTemplate, place, {float(hole.Width), float(hole.Height)});
        // Looking only right and down finds two neighbours from one side: with holes on a cell and
        // on the one to its right, the left one adds the seam and the right one doesn't look back.
        for (int direction : {EDirection::RIGHT, EDirection::BOTTOM})
            if (HasHoleAt(inPunchData, IndexUtil::GetIndexByDirection(hole.Index, direction)))
                SetCrackMask(place, direction);
    }
}

void IngameTutorialLayer::AddHole(const SceneObject& inShape, Vec2 inPlace, Vec2 inSize)
{
    const auto add = [&](const SceneObject& inTemplate, SceneObject& inLayer) {
        RectTransform& copy = inTemplate.Copy(inLayer).rectTransform();
        copy.sceneObject().SetActive(true);
        copy.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        _masks.push_back(copy.sceneObject());
    };
    // The hole goes in before its rim; `PlaceLastHole` tells them apart by this order.
    add(inShape, *_maskLayer);
    add(*_rimTemplate, *_rimLayer);
    PlaceLastHole(inPlace, inSize);
}

void IngameTutorialLayer::PlaceLastHole(Vec2 inPlace, Vec2 inSize)
{
    // Needs a pair in `_masks`: the hole is last but one, the rim last.
    RectTransform &hole = _masks.end()[-2]->rectTransform(), &rim = _masks.back()->rectTransform();
    hole.SetAnchoredPosition(inPlace);
    hole.SetSize(inSize);
    rim.SetAnchoredPosition(inPlace);
    // The template's own size is the margin around the hole. With a template of 10 by 10, a hole
    // of 80 by 80 gets a rim of 90 by 90.
    rim.SetSize(inSize + _rimTemplate->rectTransform().Size());
}

void IngameTutorialLayer::SetCrackMask(Vec2 inPlace, int inDirection)
{
    const bool isBelow = inDirection != EDirection::RIGHT;
    const Vec2 size = _crackMaskTemplate->rectTransform().Size();
    // The template is shaped for a neighbour on the right; for one below, its sides are swapped.
    // From a cell at (100, 50) the seam lies at (133, 50) or at (100, 17).
    AddHole(*_crackMaskTemplate, inPlace + (isBelow ? Vec2{0, -33} : Vec2{33, 0}),
            isBelow ? Vec2{size.y, size.x} : size);
}

// The goals are seen through a copy of their mask; what can be tapped is lifted.
void IngameTutorialLayer::AddMaskOnUI(int inId)
{
    if (inId == MISSION_ITEM) {
        // Added without place or size, since the next call measures the real mask and sets both.
        AddHole(MaskOfGoals(), {}, {});
        PlaceOverGoals();
        _isOverGoals = true;
    } else if ((inId == CLEANER_UI || inId == ITEM_AX) && !Lists::Has(_lifted, inId)) {
        // Skipped for a widget that stayed lifted from a connected scene, so that one `Lift` is
        // matched by one `Drop`.
        WidgetLift::Lift(WidgetOf(inId), SortingLayerName::POPUP);
        _lifted.push_back(inId);
    }
}

void IngameTutorialLayer::PlaceOverGoals()
{
    const SceneObject& mask = MaskOfGoals();
    const Rect area = mask.transform().World().Around(mask.rectTransform().Bounds());
    PlaceLastHole(area.Center(), {area.width, area.height});
}

void IngameTutorialLayer::Clear(const Holes& inPunchData, bool isConnectedDimmed)
{
    // Must be reset along with the masks, or the next late update would look for a last pair in an
    // empty list.
    _isOverGoals = false;
    for (const auto& mask : std::exchange(_masks, {}))
        mask->DestroyNow();
    std::erase_if(_lifted, [&](int inId) {
        // Both are needed: a connected scene that doesn't list the widget drops it, and an
        // unconnected one that does drops it too and lifts it anew.
        const bool stays = isConnectedDimmed && HasHoleAt(inPunchData, inId);
        if (!stays)
            WidgetLift::Drop(WidgetOf(inId), SortingLayerName::POPUP);
        return !stays;
    });
}

void IngameTutorialLayer::HideDimmedLayer()
{
    // The holes and rims go at once, while the dark takes half the usual time, 0.25 seconds, to
    // fade from wherever it stands.
    Clear({}, false);
    _maskLayer->SetActive(false);
    Tween::KillAll(*_dimmedImage);
    Tween::Fade(*_dimmedImage, 0, DIMMED_LAYER_FADE_TIME / 2);
}

void IngameTutorialLayer::OnTouchDimmedLayer()
{
    if (IngameTutoManager::It().CanTouchable())
        IngameTutoManager::It().SetStatus(EIngameTutoStatus::TOUCH_SCREEN);
}

// ---- Bubble and finger

void IngameTutorialLayer::ShowNormalBubble(const InGameTutoNormalBubbleData& inData)
{
    // Made for the first scene that has a bubble, then used again by the later ones.
    if (!_bubble)
        _bubble = Template::Instantiate(TEMPLATE_PATH_NORMAL_BUBBLE, sceneObject())
                      ->GetComponent<InGameTutoBubble>();
    _bubble->Show(inData);
}

void IngameTutorialLayer::HideBubble()
{
    if (_bubble)
        _bubble->Hide();
}

bool IngameTutorialLayer::HasOpeningBubble() const
{
    return _bubble && _bubble->IsOpening();
}

void IngameTutorialLayer::ShowFinger(int inIndex, std::string_view inLabel)
{
    // A scene without the dark may show a finger too, and its layer has to fit the board before
    // the finger is placed.
    AlignWithBoard();
    _tutoFinger->Show(inIndex, inLabel);
}

void IngameTutorialLayer::HideFinger()
{
    _tutoFinger->Hide();
}

void IngameTutorialLayer::Close(bool destroy)
{
    // Lifted widgets must be dropped while `_lifted` still exists; they belong to the HUD and
    // outlive this layer.
    Clear({}, false);
    HideBubble();
    if (destroy && _bubble)
        _bubble->sceneObject().Destroy();
    sceneObject().Destroy();
}
