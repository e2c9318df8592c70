// Kind 1 is the heap that it begins with.
#include "kit.inc"
#declare Damp = <240, 200, 132>;
#macro Tower(At, R, High) union {
    cone { 0, R * 1.15, y * High, R } cylinder { y * (High - 0.08), y * (High + 0.05), R * 1.15 }
    #for (K, 1, 6) sphere { <R * 0.92, High + 0.08, 0>, R * 0.3 rotate y * K * 60 } #end Paint(Damp) translate At } #end
union {
    Mound(0, <1.5, 0.2, 1.5>, Sand)
#if (Kind)
    Mound(0, <0.85, 0.75, 0.85>, Damp) Tower(<-0.7, 0, -0.7>, 0.27, 0.5) Rod(<0.1, 0.6, -0.1>, <0.35, 1.3, -0.3>, 0.04, Blue) Ball(<0.35, 1.3, -0.3>, 0.08, Blue)
#else
    Slab(<-0.75, 0, -0.75>, <0.75, 0.72, 0.75>, 0.06, Damp)
    #for (I, 0, 3) Tower(vrotate(<0.75, 0, 0.75>, y * I * 90), 0.28, 1) #end
    Tower(0, 0.45, 1.5) cone { y * 1.5, 0.33, y * 2.2, 0.03 Paint(Damp) } Rod(y * 2.1, y * 2.65, 0.02, White)
    cone { 0, 0.13, x * 0.42, 0.01 scale <1, 1, 0.2> rotate y * 45 translate y * 2.52 Paint(Red) }
    Egg(<0, 0.25, -0.75>, <0.2, 0.32, 0.04>, Bark) Egg(<-0.75, 0.45, 0>, <0.05, 0.12, 0.13>, Pink) Egg(<-0.33, 1.15, -0.35>, <0.09, 0.13, 0.09>, Bark)
#end
    union { cone { 0, 0.17, y * 0.36, 0.23 Paint(Red) } Ring(y * 0.36, 0.22, 0.03, White) cylinder { y * 0.3, y * 0.365, 0.2 Paint(Damp) } translate <0.7, 0.04, -1.3> }
    Done()
}
