// Its flames are particles.
#include "kit.inc"
union {
    #for (I, 1, 10) Rock(vrotate(x * 0.68, y * I * 36), Any(0.19, 0.24)) #end
    Mound(0, <0.55, 0.08, 0.55>, Dark) sphere { y * 0.22, 0.22 Glow(<255, 150, 40>) }
    #for (I, 1, 6) object { Rod(<0.42, 0.1, 0>, <0.08, 0.55, 0>, 0.075, Bark) rotate y * I * 60 } #end
    #for (I, 0, 1) union {
        Drum(<-0.65, 0.2, 0>, <0.65, 0.2, 0>, 0.2, 0.05, Bark) Drum(<-0.66, 0.2, 0>, <0.66, 0.2, 0>, 0.15, 0.02, Sand) translate z * 1.4 rotate y * I * 90 } #end
    Done()
}
