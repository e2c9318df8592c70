#include "puzzle/items/tutorial/InGameItemTutorial.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/items/popups/InGamePassiveItemHandler.h"
#include "puzzle/items/tutorial/InGameTutoFinger.h"
#include "puzzle/presentation/hud/WidgetLift.h"

COMPONENT(InGameItemTutorial);
COMPONENT(InGameItemTutoBubble);

void InGameItemTutoBubble::Fields(FieldList& f)
{
    f("text", _text);
}

void InGameItemTutoBubble::SetText(std::string_view inText)
{
    _text->SetText(inText);
}

void InGameItemTutorial::Fields(FieldList& f)
{
    f("bubble", _bubble)("finger", _arrow)("dark", _dimmedImage);
}

void InGameItemTutorial::Init(SceneObject& inParent, Ref<InGamePassiveItemHandler> inItemHandler)
{
    sceneObject().SetParent(inParent, EKeep::LOCAL);
    transform().SetLocalPosition({});
    transform().SetLocalScale(1);
    _itemHandler = inItemHandler;
    _bubbleId = 0;
}

void InGameItemTutorial::RunTutorial(int inItemId)
{
    _itemId = inItemId;
    _itemHandler->SetTutorialMode(inItemId);
    SetTutoDimmedImage({this, [this] {
                            _itemHandler->UnlockItem(_itemId, {this, &InGameItemTutorial::OnUnlocked});
                        }});
}

void InGameItemTutorial::SetTutoDimmedImage(Callback<> onDimmed)
{
    _dimmedImage->sceneObject().SetActive(true);
    _dimmedImage->SetAlpha(0);
    Tween::Fade(*_dimmedImage, 0.5f, 0.5f).OnComplete(std::move(onDimmed));
}

void InGameItemTutorial::OnUnlocked()
{
    ShowTutorialBubble(_itemId);
    DelayedCall::Instance().Call(0.5f,
                                 {this, [this] {
                                      ShowArrowBeside(_itemHandler->GetItemPosition(_itemId), {44, -80});
                                      _itemHandler->SetTouchable(_itemId, true);
                                  }});
}

void InGameItemTutorial::ShowTutorialBubble(int inItemId)
{
    _bubble->transform().SetPosition(_itemHandler->GetItemPosition(inItemId));
    _bubble->sceneObject().SetActive(true);
    _bubble->SetText(
        ProjectExtensions::Locale(Text::Format("INGAME_ITEM_TUTO_{0}_{1}", inItemId, _bubbleId)));
}

void InGameItemTutorial::ShowArrow(Vec3 inPosition)
{
    _arrow->Show(inPosition, "click1");
}

void InGameItemTutorial::ShowArrowBeside(Vec3 inPosition, Vec2 inOffset)
{
    ShowArrow(inPosition + transform().World().Direction(inOffset));
}

void InGameItemTutorial::ChangeButtonSortingOrder(Button& ioButton)
{
    WidgetLift::Lift(ioButton.sceneObject(), SortingLayerName::UPPER_POPUP);
}
