// Kind 1 is painted, but still dark.
#include "house.inc"
union {
    #for (I, 1, 9) Rock(vrotate(x * 1.45, y * (I * 33 + 120)), Any(0.35, 0.6)) #end
    Drum(0, y * 0.35, 1.45, 0.12, Stone)
    cone { y * 0.3, 1.2, y * 4.6, 0.76 Stripes(White, Red, y, 0.9) }
    object { Door(Blue) scale 0.9 translate <0, 0.2, -1.1> rotate y * 20 }
    #for (I, 0, 1) object { Porthole(0.18) translate <0, 2.3 + I * 1.35, -1 + I * 0.14> rotate y * (65 - I * 35) } #end
    Drum(y * 4.5, y * 4.72, 1.15, 0.08, White) Ring(y * 5.12, 1.05, 0.04, Blue)
    #for (I, 1, 14) object { Rod(<1.05, 4.7, 0>, <1.05, 5.12, 0>, 0.03, Blue) rotate y * I * 360 / 14 } #end
    cylinder { y * 4.7, y * 5.75, 0.58 #if (Asleep | Kind) Paint(<110, 140, 170>) #else Glow(<255, 226, 110>) #end }
    #for (I, 1, 6) object { Rod(<0.6, 4.7, 0>, <0.6, 5.75, 0>, 0.04, White) rotate y * (I * 60 + 15) } #end
    object { Spire(0.85, 0.85, Red) translate y * 5.75 }
    Done()
}
