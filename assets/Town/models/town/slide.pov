#include "house.inc"
union {
    union {
        #for (I, 0, 3) object { Rod(<0.48, 0.08, 0.48>, <0.48, 2.5, 0.48>, 0.075, White) rotate y * I * 90 } #end
        Slab(<-0.6, 1.3, -0.6>, <0.6, 1.45, 0.6>, 0.06, Plank) object { Spire(0.85, 0.8, Red) translate y * 2.5 }
        #for (I, 0, 1) object { Slab(<-0.5, 1.55, 0.44>, <0.5, 1.9, 0.52>, 0.035, Blue) rotate y * I * 90 } #end
        #for (I, -1, 1, 2) Rod(<-1.25, 0.06, I * 0.3>, <-0.56, 1.6, I * 0.3>, 0.055, Blue) #end
        #for (I, 1, 4) Rod(<-1.25 + I * 0.13, I * 0.3, -0.3>, <-1.25 + I * 0.13, I * 0.3, 0.3>, 0.045, White) #end
        #for (I, 0, 14)
            #declare At = <0, 0.16 + 1.24 * (1 + cos(pi * I / 14)) / 2, -0.55 - I * 0.15>;
            #if (I)
                #for (K, -3, 3) Rod(Last + x * K * 0.09, At + x * K * 0.09, 0.07, Gold) #end
                #for (K, -1, 1, 2) Rod(Last + <K * 0.38, 0.1, 0>, At + <K * 0.38, 0.1, 0>, 0.09, Amber) #end
            #end
            #declare Last = At;
        #end
        translate <0.2, 0, 0.9>
    }
    sphere { 0, 0.24 Wedges(Red, White, 3) rotate <40, 0, 30> translate <-0.9, 0.24, -0.6> }
    Done()
}
