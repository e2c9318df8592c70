#include "app/services/TextLocale.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"

COMPONENT(TextLocale);

void TextLocale::OnCreate()
{
    if (const auto label = GetComponent<Label>())
        label->SetText(ProjectExtensions::Locale(_localeText));
}
