#include "puzzle/presentation/hud/ObjectTextHandler.h"
#include "engine/interface/Label.h"

COMPONENT(ObjectTextHandler);

void ObjectTextHandler::Fields(FieldList& f)
{
    f("text", _textMesh);
}

void ObjectTextHandler::SetText(const std::string& inText)
{
    _textMesh->SetText(inText);
}
