// The mail boat, along x. Kind 1 is a rowing boat, 2 a small one under sail.
#include "kit.inc"
#macro Hull(Long, Wide, High, C) union {
    difference {
        sphere { 0, 1 scale <Long, High * 1.5, Wide> translate y * High }
        plane { -y, -High } plane { y, 0 } sphere { 0, 1 scale <Long - 0.12, High * 0.45, Wide - 0.1> translate y * High Paint(Plank) }
        bounded_by { box { <-Long, 0, -Wide>, <Long, High, Wide> } } Paint(C)
    }
    #for (I, 0, 27) Rod(<Long * cos(I * pi / 14), High, Wide * sin(I * pi / 14)>, <Long * cos((I + 1) * pi / 14), High, Wide * sin((I + 1) * pi / 14)>, 0.07, White) #end
    torus { 1, 0.06 scale <Long * 0.8, 0.3, Wide * 0.84> Glow(<220, 248, 255>) } } #end
#macro Sail(Foot, Wide, High, C) intersection {
    sphere { 0, 1 scale <abs(Wide), High, 0.2> } box { <0, 0, -1>, <Wide, High, 1> } plane { <High / Wide, 1, 0>, High / vlength(<High / Wide, 1, 0>) * 1.12 }
    translate Foot Stripes(White, C, y, 0.4) } #end
union {
#switch (Kind)
#case (0)
    Hull(1.9, 0.95, 0.7, Red)
    Slab(<-1.25, 0.4, -0.45>, <-0.35, 1.25, 0.45>, 0.1, White) Slab(<-1.35, 1.2, -0.55>, <-0.25, 1.36, 0.55>, 0.07, Blue)
    Egg(<-0.8, 0.95, -0.45>, <0.15, 0.15, 0.03>, Glass) Egg(<-1.25, 0.95, 0>, <0.03, 0.15, 0.15>, Glass)
    #if (Asleep)
        Rod(<0.2, 0.4, 0>, <0.35, 1.7, 0>, 0.07, Wood) Rod(<0.35, 1.7, 0>, <1.6, 0.8, -0.3>, 0.06, Wood) Blades(<0.9, 0.45, 0.2>, 9, 0.7, Pine)
    #else
        Rod(<0.2, 0.4, 0>, <0.2, 3.7, 0>, 0.06, Wood) Sail(<0.28, 1.05, 0>, 1.6, 2.5, Gold) Rod(<0.2, 1.03, 0>, <1.8, 1.03, 0>, 0.045, Wood) Ball(<0.2, 3.75, 0>, 0.1, Red)
        Bunting(<0.2, 3.6, 0>, <-1.85, 0.9, 0>, 8) torus { 0.17, 0.06 Wedges(Blue, White, 4) rotate x * 95 translate <0.2, 0.45, -0.97> }
    #end
#break
#case (1)
    Hull(1.05, 0.52, 0.36, Blue) #for (I, -1, 1, 2) Slab(<I * 0.35 - 0.12, 0.28, -0.45>, <I * 0.35 + 0.12, 0.35, 0.45>, 0.03, Wood) #end
    Rod(<-0.5, 0.42, 0.2>, <0.6, 0.42, -0.75>, 0.035, Wood)
#break
#else
    Hull(1.1, 0.55, 0.4, Teal) Rod(<-0.1, 0.2, 0>, <-0.1, 2.4, 0>, 0.045, Wood) Sail(<-0.04, 0.62, 0>, 1.1, 1.7, Pink) Sail(<-0.16, 0.62, 0>, -0.8, 1.4, White)
#end
    Done()
}
