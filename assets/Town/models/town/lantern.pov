// A post with two arms. Kind 1 to 3 is what hangs there: red, blue, green.
#include "kit.inc"
union {
#if (Kind)
    #declare Colours = array[3] { <255, 96, 72>, <84, 176, 255>, <112, 214, 88> }
    union {
        #for (I, 1, 10) sphere { 0, 1 scale <0.17, 0.27, 0.17> translate <0.12, -0.44, 0> rotate y * I * 36 Glow(Colours[Kind - 1]) } #end
        Rod(0, -y * 0.2, 0.015, Dark) Drum(-y * 0.22, -y * 0.14, 0.14, 0.03, Gold) Drum(-y * 0.73, -y * 0.66, 0.12, 0.03, Gold) Taper(-y * 0.76, 0.02, -y * 0.9, 0.04, Gold)
        translate y * 2
    }
#else
    Drum(0, y * 0.2, 0.24, 0.07, Stone) Taper(y * 0.2, 0.1, y * 2.45, 0.06, Wood) Ball(y * 2.55, 0.11, Gold)
    #for (I, -1, 1, 2) union { Rod(y * 2.1, <I * 0.3, 2.36, 0>, 0.04, Wood) Rod(<I * 0.3, 2.36, 0>, <I * 0.55, 2.32, 0>, 0.04, Wood) rotate y * 45 } #end
#end
    Done()
}
