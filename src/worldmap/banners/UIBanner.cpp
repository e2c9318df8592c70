#include "worldmap/banners/UIBanner.h"
COMPONENT(UIBanner);
