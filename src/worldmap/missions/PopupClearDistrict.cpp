#include "worldmap/missions/PopupClearDistrict.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupClearDistrict, .local_path = "Prefabs/UI/Popup/WorldMap/PopupClearDistrict");

void PopupClearDistrict::Fields(FieldList& f)
{
    TouchDetectPopUp::Fields(f);
    f("_contents", _contents);
}

void PopupClearDistrict::PrevOpen()
{
    using ProjectExtensions::Locale;
    const auto number = Text::ToInt(GetParam<std::string>(PopupParam::VALUE));
    _contents->SetText(number ? Text::Format(Locale("DISTRICT_N_CLEAR"), *number) : Locale("DISTRICT_CLEAR"));
}
