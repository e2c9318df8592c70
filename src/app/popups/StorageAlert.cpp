#include "app/popups/StorageAlert.h"
#include "app/popups/SimplePopup.h"
#include "foundation/GameServices.h"

void StorageAlert::Check(FileIOExtension::EReturn inSaved)
{
    if (inSaved == FileIOExtension::EReturn::WRITING_ERROR)
        SimplePopup::Alert("INSUFFICIENT_STORAGE_SPACE", Callback<>::Free(Services.GoToTitle),
                           {.titleText = "!"});
}
