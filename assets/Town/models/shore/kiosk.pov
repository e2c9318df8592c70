// Ice cream, under the largest one there is.
#include "house.inc"
#declare Mint = <150, 226, 200>;
union {
    object { Round_Box_Union(<-1.3, 0, -1.05>, <1.3, 2.05, 1.05>, 0.14) Paint(Mint) } Slab(<-1.36, 0, -1.11>, <1.36, 0.3, 1.11>, 0.1, White)
    Slab(<-1.5, 1.98, -1.25>, <1.5, 2.25, 1.25>, 0.12, White) Slab(<-1.25, 2.1, -1>, <1.25, 2.4, 1>, 0.14, Pink)
    Slab(<-0.95, 0.85, -1.08>, <0.95, 1.7, -0.9>, 0.05, (Asleep ? Dark : <255, 226, 170>)) Slab(<-1.1, 0.76, -1.5>, <1.1, 0.88, -1>, 0.05, Plank)
    object { Porthole(0.3) rotate y * 90 translate <-1.3, 1.25, 0> }
    #declare Scoops = array[3] { Pink, Cream, Bark }
    #if (Asleep) union { Boards(1.05) translate <0, 1.3, -1.03> } Blades(<-1.4, 0, -1>, 9, 0.8, Leaf)
    #else
        object { Awning(2.6, Pink) scale <1, 1, 0.7> translate <0, 2.05, -1.2> }
        #for (I, 0, 2) Drum(<I * 0.6 - 0.6, 0.86, -1.3>, <I * 0.6 - 0.6, 1, -1.3>, 0.16, 0.03, White) Ball(<I * 0.6 - 0.6, 1.04, -1.3>, 0.14, Scoops[I]) #end
    #end
    union {
        cone { 0, 0.14, y * 1.15, 0.48 Stripes(Plank, Sand, y, 0.12) }
        #for (I, 0, 1) Ball(y * (1.35 + I * 0.55), 0.5 - I * 0.08, Scoops[I])
            #for (K, 1, 10) Ball(vrotate(<0.44 - I * 0.08, 1.17 + I * 0.56, 0>, y * K * 36), 0.14, Scoops[I]) #end #end
        #if (!Asleep) Ball(y * 2.4, 0.14, Red) #end
        rotate x * Asleep * 28 translate y * 2.3
    }
    Done()
}
