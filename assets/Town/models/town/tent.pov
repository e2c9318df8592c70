// Tundo's, with a pillow that isn't wood.
#include "kit.inc"
union {
    Drum(0, y * 0.08, 1.5, 0.035, Plank)
    difference {
        lathe { quadratic_spline 6, <1.5, -0.4>, <1.38, 0.05>, <1.12, 0.8>, <0.68, 1.65>, <0.25, 2.3>, <0.06, 2.55> }
        prism { 0.3, 2, 4, <-0.72, 0>, <0, 1.75>, <0.72, 0>, <-0.72, 0> rotate -x * 90 rotate y * 25 }
        Wedges(<96, 200, 110>, White, 6)
    }
    cone { y * 0.08, 1.05, y * 2, 0.2 Paint(<84, 96, 70>) }
    union {
        #for (I, -1, 1, 2) Taper(<0, 1.72, -0.64>, 0.05, <I * 0.7, 0.16, -1.18>, 0.12, Gold) #end
        superellipsoid { <0.6, 0.8> scale <0.36, 0.13, 0.25> translate <0, 0.22, -1.2> Paint(Pink) } rotate y * 25
    }
    Ring(y * 2.3, 0.24, 0.06, Gold) Rod(y * 2.4, y * 3.15, 0.035, Wood) Ball(y * 3.18, 0.07, Gold)
    cone { 0, 0.17, x * 0.55, 0.01 scale <1, 1, 0.2> rotate y * 45 translate y * 2.95 Paint(Red) }
    Done()
}
