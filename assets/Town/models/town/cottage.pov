// The round homes of those who come back. Kind is the roof's colour.
#include "house.inc"
#declare Colours = array[3] { Pink, Lilac, Amber }
union {
    Drum(0, y * 2.35, 1.45, 0.1, Cream)
    #for (I, 1, 17) object { Slab(<-0.28, 0, -1.54>, <0.28, Any(0.3, 0.4), -1.2>, 0.09, Stone) rotate y * I * 360 / 17 } #end
    object { Spire(1.72, 1.75, Colours[Kind]) translate y * 2.3 } Ring(y * 2.25, 1.58, 0.1, White)
    object { Door(Teal) translate -z * 1.39 rotate y * 12 } object { Window(Colours[Kind]) scale 0.9 translate <0, 1.15, -1.42> rotate y * 78 }
    object { Chimney(0, 0.6) scale 0.75 translate <0.75, 3.2, -0.55> }
    Garden(<1.35, 0, -1.15>, Colours[Kind]) Garden(<-1.45, 0, 1>, White)
    Done()
}
