#include "story/panels/NextMissionUI.h"
#include "story/panels/PictureUI.h"

// Not built yet: the HUD's template names them.
COMPONENT(NextMissionUI);
COMPONENT(PictureUI);
