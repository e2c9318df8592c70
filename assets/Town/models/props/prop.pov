// What people have put up, by Kind. Long things lie along x.
#include "house.inc"
union {
#switch (Kind)
#case (0) // two units of fence
    #for (I, -2, 2) Slab(<I * 0.4 - 0.11, 0, -0.04>, <I * 0.4 + 0.11, 0.62, 0.04>, 0.035, White) Drum(<I * 0.4, 0.6, -0.041>, <I * 0.4, 0.6, 0.041>, 0.11, 0.035, White) #end
    #for (I, 0, 1) Rod(<-1, 0.2 + I * 0.26, 0.07>, <1, 0.2 + I * 0.26, 0.07>, 0.04, Cream) #end
#break
#case (1) // a bench
    #for (I, 0, 2) Slab(<-0.8, 0.36, -0.3 + I * 0.2>, <0.8, 0.45, -0.12 + I * 0.2>, 0.04, Plank) #end
    #for (I, 0, 1) Slab(<-0.8, 0.56 + I * 0.21, 0.29>, <0.8, 0.74 + I * 0.21, 0.37>, 0.035, Plank) #end
    #for (I, -1, 1, 2) Rod(<I * 0.68, 0.06, -0.22>, <I * 0.68, 0.62, -0.22>, 0.055, Teal) Rod(<I * 0.68, 0.06, 0.4>, <I * 0.68, 0.92, 0.4>, 0.055, Teal)
        Rod(<I * 0.68, 0.62, -0.22>, <I * 0.68, 0.62, 0.4>, 0.055, Teal) #end
#break
#case (2) // a signpost
    Rod(y * 0.07, y * 1.5, 0.07, Wood) Blades(0, 8, 0.45, Leaf)
    #for (I, 0, 1) union { Slab(<-0.3, -0.13, -0.11>, <0.5, 0.13, -0.04>, 0.03, (I ? Blue : Gold)) cone { x * 0.45, 0.2, x * 0.72, 0.02 scale <1, 1, 0.2> translate -z * 0.075 Paint((I ? Blue : Gold)) }
        rotate y * I * 90 translate y * (1.28 - I * 0.36) } #end
#break
#case (3) // a well
    #for (Row, 0, 1) #for (I, 1, 9) object { Slab(<-0.25, Row * 0.28, 0.46>, <0.25, Row * 0.28 + 0.3, 0.72>, 0.09, Stone * Any(0.94, 1.04)) rotate y * (I * 40 + Row * 20) } #end #end
    cylinder { 0, y * 0.4, 0.55 Paint(Blue) } #for (I, -1, 1, 2) Rod(<I * 0.6, 0.5, 0>, <I * 0.6, 1.85, 0>, 0.06, Wood) #end
    Rod(<-0.75, 1.2, 0>, <0.6, 1.2, 0>, 0.06, Bark) Drum(y * 0.75, y, 0.14, 0.03, Plank) Rod(y, y * 1.2, 0.015, Cream) object { Roof(1.2, 0.8, 0.45, Wood, Red) translate y * 1.75 }
#break
#case (4) // hay
    #for (I, 0, 1) union { Drum(-x * 0.42, x * 0.42, 0.48, 0.12, <250, 208, 100>) #for (K, 1, 2) torus { K * 0.13, 0.02 rotate z * 90 translate -x * 0.42 Paint(<226, 172, 66>) } #end
        #for (K, -1, 1, 2) torus { 0.48, 0.02 rotate z * 90 translate x * K * 0.18 Paint(Wood) } #end rotate -y * I * 50 translate <I * 0.5, 0.48, 0.4 - I * 1.05> } #end
#break
#case (5) // barrels
    #for (I, 0, 1) union { intersection { sphere { 0, 1 scale <0.36, 0.7, 0.36> } box { <-1, -0.4, -1>, <1, 0.4, 1> } Wedges(Wood, Wood * 1.08, 7) } Ring(y * 0.4, 0.28, 0.03, Wood)
        Ring(y * 0.2, 0.34, 0.025, Stone) Ring(-y * 0.2, 0.34, 0.025, Stone) translate y * 0.4 scale 1 - I * 0.2 translate <I * 0.35, 0, -I * 0.6> } #end
#break
#case (6) // a beehive
    #for (I, 0, 2) object { Rod(<0.25, 0.04, 0>, <0.18, 0.4, 0>, 0.04, Wood) rotate y * I * 120 } #end Drum(y * 0.36, y * 0.45, 0.42, 0.04, Plank)
    #for (I, 0, 4) Egg(y * (0.53 + I * 0.13), <1, 0, 1> * 0.38 * cos(I * 0.29) + y * 0.11, Gold) #end Egg(<-0.25, 0.56, -0.25>, <0.08, 0.08, 0.08>, Dark)
#break
#case (7) // a picnic
    object { Round_Box_Union(<-0.9, 0, -0.9>, <0.9, 0.04, 0.9>, 0.018) pigment { checker srgb White / 255 srgb <255, 140, 130> / 255 scale 0.3 translate -y * 0.1 } finish { Satin } }
    Slab(<0.1, 0, 0.2>, <0.65, 0.32, 0.6>, 0.08, Plank) torus { 0.2, 0.025 rotate z * 90 translate <0.37, 0.32, 0.4> Paint(Wood) }
    Drum(<-0.3, 0, -0.25>, <-0.3, 0.08, -0.25>, 0.28, 0.03, White) Drum(<-0.3, 0, -0.25>, <-0.3, 0.2, -0.25>, 0.19, 0.04, Sand) Ball(<-0.3, 0.23, -0.25>, 0.06, Red) Ball(<0.4, 0.13, -0.4>, 0.1, Leaf)
#break
#case (8) // a buoy
    Mound(0, <0.36, 0.25, 0.36>, Red) cone { y * 0.1, 0.22, y * 0.8, 0.08 Stripes(White, Red, y, 0.2) } Ball(y * 0.87, 0.11, Gold) torus { 0.42, 0.04 scale <1, 0.3, 1> Glow(<220, 248, 255>) }
#break
#case (9) // a swing
    #for (I, -1, 1, 2) #for (K, -1, 1, 2) Rod(<I * 0.9, 0.07, K * 0.55>, <I * 0.8, 1.9, 0>, 0.07, Teal) #end Rod(<I * 0.28, 1.9, 0>, <I * 0.28, 0.5, -0.1>, 0.02, Cream) #end
    Rod(<-0.9, 1.9, 0>, <0.9, 1.9, 0>, 0.09, Gold) Slab(<-0.38, 0.43, -0.26>, <0.38, 0.52, 0.06>, 0.04, Red)
#break
#else // flags between two poles
    #for (I, -1, 1, 2) Rod(<I * 1.6, 0.06, 0>, <I * 1.6, 2.5, 0>, 0.055, White) Ball(<I * 1.6, 2.56, 0>, 0.1, Gold) #end Bunting(<-1.6, 2.42, 0>, <1.6, 2.42, 0>, 10)
#end
    Done()
}
