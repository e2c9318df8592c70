#include "kit.inc"
#macro Stem(Part) <0.7 * Part * Part, 0.2 + 2.6 * Part, 0> #end
union {
    #for (I, 0, 7) cone { Stem(I / 8) - y * 0.2, 0.17 - I * 0.008, Stem((I + 1) / 8) - y * 0.15, 0.23 - I * 0.01 Paint(Wood * (1 - 0.06 * mod(I, 2))) } #end
    #for (I, 1, 3) Ball(Stem(1) + vrotate(<0.2, -0.2, 0>, y * I * 120), 0.16, Bark * 0.85) #end
    #for (I, 1, 10) union {
        #for (K, 1, 12) sphere { 0, 1 scale <0.2, 0.05, 0.06 + 0.24 * sin(pi * K / 13)> rotate z * (38 - K * 8) translate <K * 0.115, 0.42 * sin(K * 0.29) - K * 0.012, 0> } #end
        Paint((mod(I, 2) ? Leaf : <70, 172, 86>)) rotate z * mod(I, 2) * 22 rotate y * I * 36 translate Stem(1)
    } #end
    Done()
}
