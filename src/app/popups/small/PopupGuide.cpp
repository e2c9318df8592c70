#include "app/popups/small/PopupGuide.h"
#include "engine/colliders/Collider.h"
#include "engine/interface/Image.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

using ProjectExtensions::Locale;

POPUP(PopupGuide, .local_path = "Prefabs/UI/Popup/WorldMap/Guide/PopupGuide");

void TouchDetectPopUp::PostOpen()
{
    _collider = GetComponent<BoxCollider>();
}

void TouchDetectPopUp::OnUpdate()
{
    if (!_collider || !Input::IsPointerReleased())
        return;
    const Vec2 pixel = Input::PointerPosition(), point = _popupCanvas->PointOn(transform(), pixel);
    if (_collider->Contains(transform().ToWorld({point.x, point.y, 0}).XY()))
        OnTouched(pixel);
}

void PopupGuide::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_images", _images)("_contents", _contents);
}

void PopupGuide::PrevOpen()
{
    constexpr int STORY_PAGE = 5;
    const int page = GetParam<int>(EParam::TYPE);
    for (int i = 0; i < int(_images.size()); ++i)
        _images[size_t(i)]->SetEnabled(i == page);
    if (page < 0 || page > STORY_PAGE)
        return;
    if (page == STORY_PAGE) {
        const Vec3 place = _contents->transform().LocalPosition();
        _contents->transform().SetLocalPosition({place.x, -70, place.z});
    }
    _contents->SetText(Locale(Text::Format("GUIDE_PAGE_{0}", page), Locale("CHAR_BRUMBLE")));
}
