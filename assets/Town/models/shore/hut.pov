// A bathing hut. Kind: candy, sea, sun.
#include "house.inc"
#declare Colours = array[3] { Pink, Blue, Gold }
#declare C = Colours[Kind];
union {
    Slab(<-0.95, 0, -1.3>, <0.95, 0.16, 0.9>, 0.06, Plank)
    #for (Side, 0, 3) #for (I, -2.5, 2.5) object { Slab(<I * 0.26 - 0.135, 0.1, -0.8>, <I * 0.26 + 0.135, 1.75, -0.65>, 0.04, (mod(I + 2.5, 2) ? White : C)) rotate y * Side * 90 } #end #end
    object { Roof(1.6, 1.6, 0.75, White, C) rotate y * 90 translate y * 1.75 }
    object { Arch(0.36, 0.95, -0.07, (Asleep ? Dark : C * 0.85)) translate <0, 0.15, -0.8> }
    #if (Asleep) union { Boards(0.5) translate <0, 0.8, -0.78> } Blades(<-1, 0, -0.6>, 8, 0.7, Leaf)
    #else Ball(<0.22, 0.75, -0.9>, 0.05, White) torus { 0.18, 0.065 Wedges(Red, White, 4) rotate x * 90 translate <0, 1.9, -0.86> } #end
    Done()
}
