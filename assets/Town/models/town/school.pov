// Kind 1 is its bell.
#include "house.inc"
union {
#if (Kind)
    Taper(y * 4.5, 0.2, y * 4.72, 0.15, Gold) Ring(y * 4.42, 0.2, 0.06, Gold) Ball(y * 4.3, 0.07, Amber) Rod(y * 4.8, y * 4.9, 0.04, Dark)
#else
    House(5.4, 3, 2.4, Cream, Blue)
    union { House(1.7, 1.7, 2.5, White, Blue) rotate y * 90 translate -z * 1.3 }
    object { Door(Red) translate -z * 2.15 }
    union {
        Drum(-z * 0.06, z * 0.1, 0.33, 0.04, Gold) Drum(-z * 0.08, z * 0.1, 0.26, 0.02, White)
        Rod(-z * 0.09, <0, 0.19 - Asleep * 0.38, -0.09>, 0.022, Dark) Rod(-z * 0.09, <0.13, -0.05, -0.09>, 0.022, Dark) translate <0, 2.35, -2.15>
    }
    #for (I, -1, 1, 2) object { Window(Red) translate <I * 1.85, 1.3, -1.5> } #end
    object { Window(Red) rotate y * 90 translate <-2.7, 1.35, 0> } object { Porthole(0.24) rotate y * 90 translate <-2.7, 2.7, 0> }
    Slab(<-0.55, 3.1, -0.55>, <0.55, 4.05, 0.55>, 0.08, White) Slab(<-0.63, 3.95, -0.63>, <0.63, 4.1, 0.63>, 0.06, White)
    #for (I, 0, 3) object { Rod(<0, 4, 0.52>, <0, 5.25, 0.52>, 0.07, White) rotate y * I * 90 } #end
    Drum(y * 5.2, y * 5.45, 0.6, 0.05, White) object { Spire(0.62, 0.85, Blue) translate y * 5.45 }
    Garden(<-2.85, 0, -1.6>, Gold) Garden(<2.7, 0, -1.8>, White)
#end
    Done()
}
