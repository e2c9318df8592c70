// It runs along z. Kind 1 is a short one with rails, over a brook.
#include "kit.inc"
#declare Long = (Kind ? 2.4 : 3.2);
union {
    #for (At, -Long, Long, 0.4) #if (!Asleep | At > 1.8 | rand(Chance) > 0.36)
        object { Slab(<-1.1, 0.1, -0.19>, <1.1, 0.22, 0.19>, 0.045, Plank * Any(0.92, 1.04)) rotate y * Any(-1, 1) * (1 + Asleep * 8) translate z * At }
    #end #end
    #for (I, -1, 1, 2)
        Slab(<I * 0.85 - 0.08, 0, -Long>, <I * 0.85 + 0.08, 0.12, Long>, 0.03, Bark)
        #for (At, -Long, Long + 0.01, Long / 2)
            union { Drum(0, y * 0.68, 0.13, 0.06, Wood) Ring(y * 0.48, 0.13, 0.035, Cream) rotate z * Asleep * Any(-14, 14) translate <I * 1.15, 0, At> }
            #if (Kind & At < Long - 0.1) Rod(<I * 1.15, 0.58, At>, <I * 1.15, 0.58, At + Long / 2>, 0.06, Red) #end
        #end
    #end
    #if (!Asleep & !Kind) torus { 0.22, 0.08 Wedges(Red, White, 4) rotate z * 80 translate <-1.34, 0.36, -Long / 2> } #end
    Done()
}
