// Kind 1 is its sails, which face the camera so that their picture can turn.
#include "house.inc"
union {
#if (Kind)
    union {
        #for (I, 0, 3) union {
            Rod(0, x * 2.1, 0.06, Bark) Slab(<0.55, 0, 0>, <2.08, 0.6, 0.06>, 0.028, White * 0.87)
            #for (K, 0, 3) Rod(<0.6 + K * 0.48, 0, 0>, <0.6 + K * 0.48, 0.6, 0>, 0.025, Wood) #end rotate z * I * 90
        } #end
        Ball(0, 0.2, Red) rotate ToCamera translate y * 3.6
    }
#else
    cone { 0, 1.4, y * 3.3, 0.95 Paint(Cream) } object { Spire(1.2, 1.3, Teal) translate y * 3.25 }
    #for (I, 1, 16) object { Slab(<-0.28, 0, -1.47>, <0.28, Any(0.3, 0.4), -1.1>, 0.09, Stone) rotate y * I * 22.5 } #end
    object { Door(Wood) scale 0.9 translate -z * 1.3 rotate y * 25 } object { Porthole(0.2) translate <0, 2, -1.14> rotate y * 80 } Garden(<-1.45, 0, 0.3>, Gold)
#end
    Done()
}
