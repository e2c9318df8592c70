// Kind 1 is a young one.
#include "kit.inc"
union {
    cone { 0, 0.22, y, 0.15 Paint(Bark) }
    #for (I, 0, 3 - Kind) union {
        #declare R = 1.05 - (I + Kind) * 0.21;
        object { Round_Cone2_Union(y * 0.1, 0.1, y * 1.05, 0.08) } cone { y * 0.08, R, y * 1.1, 0.06 }
        #for (K, 1, 12 - I * 2) object { Round_Cone2_Union(<R * 0.86, 0.1, 0>, 0.2 - I * 0.012, <0.03, 0.95, 0>, 0.04) rotate y * (K * 360 / (12 - I * 2) + I * 17) } #end
        Shade(<62, 172, 106> + <14, 10, 0> * (I + Kind), <36, 132, 96> + <22, 20, 2> * (I + Kind), 0, 0.9) translate y * (0.55 - Kind * 0.15 + I * 0.66)
    } #end
    Done()
}
