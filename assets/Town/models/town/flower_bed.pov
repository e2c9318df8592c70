// Kind: tulips, sunflowers, roses.
#include "kit.inc"
union {
    #for (I, 1, 13) object { Slab(<-0.2, 0, 0.72>, <0.2, 0.24, 0.96>, 0.09, White * Any(0.9, 1)) rotate y * I * 360 / 13 } #end
    Mound(y * 0.1, <0.8, 0.16, 0.8>, Soil)
    #declare Count = (Kind = 0 ? 15 : 6);
    #declare Tulips = array[3] { Red, Pink, Gold }
    #for (I, 1, Count)
        #declare Far = sqrt((I - 0.7) / Count);
        #declare At = vrotate(<0.64 * Far, 0.2, 0>, y * I * 137.5);
        #switch (Kind)
        #case (0)
            #declare Top = At * <1.1, 1, 1.1> + y * (0.62 - 0.24 * Far);
            Rod(At, Top, 0.022, Leaf) Blades(At, 3, 0.45, Leaf)
            #for (K, 1, 3) Egg(Top + vrotate(x * 0.045, y * K * 120), <0.08, 0.135, 0.08>, Tulips[mod(I, 3)]) #end
        #break
        #case (1)
            #declare Top = At * <1.1, 1, 1.1> + y * (1 + 0.5 * (At.x + At.z));
            Rod(At, Top, 0.035, Leaf) object { Blades(0, 4, 0.55, Leaf) scale <2, 1, 2> translate At }
            union { Egg(0, <0.13, 0.13, 0.07>, Bark * 0.8) #for (K, 1, 11) object { Egg(x * 0.2, <0.11, 0.06, 0.03>, Gold) rotate z * K * 32.7 } #end
                translate -z * 0.06 rotate <25, Any(25, 70), 0> translate Top }
        #break
        #else
            Bush(At, 0.55)
            #for (K, 1, 4) union { Ball(0, 0.095, <232, 52, 84>) Ring(y * 0.02, 0.09, 0.04, <250, 84, 110>) rotate <-25, 45, 0> translate At + y * 0.25 + OnBall(K + 3, 7) * 0.36 } #end
        #end
    #end
    Done()
}
