// One window of its tower is always lit: Rusty has never left.
#include "house.inc"
#declare Sunny = <255, 184, 52>;
union {
    union {
        House(3.7, 3, 2.35, Cream, Sunny)
        object { Door(Teal) translate <-0.7, 0, -1.5> }
        object { Window(Teal) rotate y * 90 translate <-1.85, 1.2, 0> }
        union {
            Drum(-z * 0.06, z * 0.1, 0.6, 0.05, Teal) Slab(<-0.42, -0.28, -0.12>, <0.42, 0.28, 0.05>, 0.04, White)
            #for (I, -1, 1, 2) Rod(<I * 0.38, 0.24, -0.12>, <0, -0.05, -0.12>, 0.02, Plank) Rod(<I * 0.38, -0.24, -0.12>, <I * 0.1, 0.02, -0.12>, 0.014, Plank) #end
            Egg(<0, -0.05, -0.13>, <0.08, 0.08, 0.04>, Red)
            rotate z * Asleep * 24 rotate y * 90 translate <-1.87, 2.55, 0>
        }
        translate <-0.3, 0, 0.1>
    }
    union {
        Drum(0, y * 3.7, 0.95, 0.1, White) Ring(y * 2.15, 0.95, 0.07, Teal)
        #for (I, 1, 12) object { Slab(<-0.27, 0, -1.04>, <0.27, Any(0.3, 0.4), -0.7>, 0.09, Stone) rotate y * I * 30 } #end
        object { Spire(1.15, 1.6, Sunny) translate y * 3.65 }
        object { Window(Teal) scale 0.85 translate <0, 1.25, -0.92> rotate y * 15 }
        union { Porthole(0.25) cylinder { -z * 0.035, z * 0.1, 0.24 Glow(<255, 220, 110>) } translate <0, 2.8, -0.96> rotate y * 30 }
        translate <1.5, 0, -1.05>
    }
    #if (!Asleep) #for (I, 0, 1) union {
        Slab(<-0.26, 0, -0.24>, <0.26, 0.4, 0.24>, 0.05, Plank) Slab(<-0.27, 0, -0.04>, <0.27, 0.41, 0.04>, 0.02, Red) Slab(<-0.04, 0, -0.25>, <0.04, 0.41, 0.25>, 0.02, Red)
        scale 1 - I * 0.25 rotate y * I * 30 translate <-2.2, I * 0.4, -1.75>
    } #end #else Garden(<-2.2, 0, -1.6>, White) #end
    Done()
}
