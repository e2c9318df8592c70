#include "kit.inc"
union {
    union {
        Slab(<-0.08, 0, -0.08>, <0.08, 1, 0.08>, 0.03, Wood)
        Slab(<-0.3, 0.95, -0.42>, <0.3, 1.32, 0.42>, 0.05, Red) Drum(<0, 1.28, -0.421>, <0, 1.28, 0.421>, 0.3, 0.05, Red)
        Slab(<-0.19, 1.24, -0.44>, <0.19, 1.32, -0.3>, 0.03, Dark) Ball(<0, 1.08, -0.44>, 0.05, Gold)
        #if (!Asleep) object { Slab(<-0.15, -0.02, -0.26>, <0.15, 0.02, 0>, 0.015, White) rotate x * 18 translate <0, 1.28, -0.4> } #end
        union { Rod(0, y * 0.55, 0.03, White) Slab(<-0.025, 0.36, 0>, <0.025, 0.58, 0.28>, 0.02, Gold) rotate x * Asleep * 125 translate <-0.33, 1.2, -0.05> }
        rotate <0, 0, Asleep * 11>
    }
    #if (Asleep) Blades(<-0.1, 0, -0.1>, 9, 0.6, Leaf) #else Flower(<-0.28, 0, 0>, 0.36, White) Flower(<0.05, 0, -0.26>, 0.3, Gold) Flower(<-0.2, 0, -0.25>, 0.2, Pink) #end
    Done()
}
