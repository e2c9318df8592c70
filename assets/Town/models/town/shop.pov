// Tilly's shop, under a carrot.
#include "house.inc"
union {
    object { House(3.3, 3.9, 2.3, White, Teal) rotate y * 90 }
    object { Door(Amber) translate <1.15, 0, -1.65> }
    #for (I, -1, 1, 2) object { Window(Teal) rotate y * 90 translate <-1.95, 1.3, I * 0.75> } #end
    union {
        Slab(<-1.05, -0.5, -0.08>, <1.05, 0.5, 0.1>, 0.06, Wood) Slab(<-0.95, -0.4, -0.1>, <0.95, 0.4, 0>, 0.03, (Asleep ? Dark : Glass))
        #if (Asleep) Boards(1.1) #else object { Awning(2.3, Red) translate y * 0.82 } #end
        translate <-0.7, 1.25, -1.65>
    }
    union {
        Drum(-z * 0.06, z * 0.1, 0.58, 0.05, Cream) torus { 0.58, 0.05 rotate x * 90 translate -z * 0.04 Paint(Wood) }
        union { Taper(-y * 0.42, 0.04, y * 0.1, 0.17, Amber) object { Blades(0, 6, 0.42, Leaf) scale <1.8, 1, 1.8> translate y * 0.18 } rotate -z * (35 + Asleep * 110) translate -z * 0.15 }
        translate <0, 3, -1.67>
    }
    #declare Fruit = array[3] { Red, Gold, Amber }
    #for (I, 0, 2 - Asleep) union {
        Slab(<-0.34, 0, -0.3>, <0.34, 0.48, 0.3>, 0.05, Plank) Slab(<-0.27, 0.3, -0.23>, <0.27, 0.485, 0.23>, 0.02, Bark)
        #if (!Asleep) #for (K, 0, 5) Ball(<(mod(K, 3) - 1) * 0.2, 0.55, div(K, 3) * 0.22 - 0.11>, 0.125, Fruit[I]) #end #end
        rotate y * Asleep * Any(-30, 30) translate <I * 0.75 - 1.45, 0, -2.25>
    } #end
    Garden(<-2.25, 0, 1.3>, Pink)
    Done()
}
