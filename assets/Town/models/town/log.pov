// A fallen trunk along x. Kind 1 is a heap of branches, 2 a stump; 3 and 4 are the first two, bleached by the sea.
#include "kit.inc"
#declare Skin = (Kind > 2 ? <196, 172, 150> : Bark);
#macro Trunk(Long, R) union {
    Drum(-x * Long, x * Long, R, R * 0.25, Skin) Drum(-x * (Long + 0.01), x * (Long + 0.01), R * 0.78, 0.02, Sand)
    torus { R * 0.42, 0.014 rotate z * 90 translate -x * (Long + 0.01) Paint(Wood) }
    #for (I, 1, 9) object { Rod(<Any(-0.85, -0.1) * Long, R * 0.9, 0>, <Any(0.1, 0.85) * Long, R * 0.9, 0>, R * 0.16, Skin * Any(0.85, 1.05)) rotate x * I * 40 } #end
    translate y * R } #end
union {
#switch (mod(Kind, 3))
#case (0)
    Trunk(1.25, 0.38) Taper(<0.3, 0.6, 0>, 0.14, <0.65, 1.2, 0.15>, 0.08, Skin) Taper(<-0.5, 0.5, -0.2>, 0.11, <-0.6, 0.75, -0.65>, 0.07, Skin)
    #if (Kind) Blades(<0.9, 0, -0.45>, 6, 0.5, Pine) #else Blades(<0.65, 1.15, 0.15>, 5, 0.45, Leaf) Egg(<-0.2, 0.72, 0>, <0.35, 0.08, 0.22>, Leaf) #end
#break
#case (1)
    object { Trunk(0.75, 0.22) translate z * 0.25 } object { Trunk(0.85, 0.2) rotate y * 12 translate -z * 0.25 } object { Trunk(0.7, 0.19) rotate -y * 25 translate y * 0.36 }
#break
#else
    cone { 0, 0.48, y * 0.5, 0.38 Paint(Skin) } Ring(y * 0.5, 0.33, 0.055, Skin) Drum(y * 0.3, y * 0.54, 0.32, 0.02, Sand) Ring(y * 0.535, 0.17, 0.014, Wood)
    #for (I, 1, 5) object { Taper(<0.3, 0.2, 0>, 0.16, <0.62, 0.07, 0>, 0.07, Skin) rotate y * I * 72 } #end
#end
    Done()
}
