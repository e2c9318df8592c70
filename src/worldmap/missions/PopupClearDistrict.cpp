#include "worldmap/missions/PopupClearDistrict.h"
#include "engine/interface/Label.h"
#include "ui/PopupAttribute.h"

POPUP(PopupClearDistrict, .local_path = "Prefabs/UI/Popup/WorldMap/PopupClearDistrict");

void PopupClearDistrict::Fields(FieldList& f)
{
    TouchDetectPopUp::Fields(f);
    f("_contents", _contents);
}

void PopupClearDistrict::PrevOpen()
{
    const auto number = Text::ToInt(GetParam<std::string>(PopupParam::VALUE));
    _contents->SetText(number ? Text::Format("[{0} 구역 완료]\n\n{0} 구역이 모두\n오픈되었습니다!", *number)
                              : "[구역 완료]\n\n구역이 모두\n오픈되었습니다!");
}
