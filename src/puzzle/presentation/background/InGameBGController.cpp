#include "puzzle/presentation/background/InGameBGController.h"

COMPONENT(InGameBGController);
