#include "puzzle/presentation/hud/InGameDimmedLayer.h"

COMPONENT(InGameDimmedLayer);
