// What grows and lies low, by Kind.
#include "kit.inc"
#macro Mushroom(At, Size) union {
    Taper(y * 0.1, 0.1, y * 0.3, 0.07, Cream) Mound(y * 0.28, <0.26, 0.2, 0.26>, Red)
    #for (K, 1, 7) Ball(y * 0.28 + OnBall(K + 4, 11) * <0.235, 0.18, 0.235>, 0.045, White) #end scale Size translate At } #end
#macro Around(I, N, Far) vrotate(x * Far * sqrt(I / N), y * I * 137.5) #end
union {
#switch (Kind)
#case (0) Bush(0, 1.05) Bush(<0.45, 0, -0.45>, 0.6) #break
#case (1) Bush(0, 0.95) #for (I, 1, 14) Blossom(y * 0.36 + OnBall(I + 3, 17) * <0.61, 0.53, 0.61>, 0.09, (mod(I, 3) ? Pink : White)) #end #break
#case (2) Bush(0, 0.9) #for (I, 1, 22) Ball(y * 0.34 + OnBall(I + 3, 25) * <0.56, 0.49, 0.56>, 0.065, <96, 110, 226>) #end #break
#case (3) Rock(0, <0.75, 0.7, 0.62>) Rock(<0.25, 0, -0.65>, 0.3) Rock(<-0.7, 0, 0.1>, 0.2) #break
#case (4) Mushroom(0, 1.3) Mushroom(<0.2, 0, -0.36>, 0.8) Mushroom(<-0.36, 0, 0.05>, 0.6) #break
#case (5) #for (I, 1, 7) Flower(Around(I, 7, 0.6), Any(0.22, 0.42), (mod(I, 3) ? White : Gold)) #end #break
#case (6) #for (I, 1, 7) Flower(Around(I, 7, 0.6), Any(0.22, 0.42), (mod(I, 2) ? Pink : Lilac)) #end #break
#case (7) // reeds
    #for (I, 1, 4) #declare At = Around(I, 4, 0.35); #declare Top = At * 1.4 + y * Any(0.8, 1.2);
        Blades(At, 5, 0.9, Leaf) cylinder { At, Top, 0.02 Paint(Leaf) } Rod(Top, Top + y * 0.18, 0.06, Bark) #end
#break
#case (8) // water lilies
    #for (I, 1, 4) difference { Drum(0, y * 0.04, Any(0.22, 0.34), 0.018, Leaf) box { <0, -1, 0>, <1, 1, 0.09> Paint(Leaf) } rotate y * I * 100 translate Around(I, 4, 0.75) } #end
    union { #for (K, 1, 12) object { Egg(x * 0.11, <0.12, 0.04, 0.06>, (K > 7 ? White : Pink)) rotate z * (K > 7 ? 55 : 22) rotate y * K * 137.5 } #end Ball(y * 0.07, 0.05, Gold)
        translate Around(1, 4, 0.75) + y * 0.06 }
#break
#case (9) #for (I, 1, 3) Blades(Around(I, 3, 0.35), 9, 0.75, <168, 204, 96>) #end #break
#case (10) // a starfish and shells
    #for (I, 1, 5) object { Taper(y * 0.07, 0.07, <0.22, 0.035, 0>, 0.035, <255, 128, 96>) rotate y * I * 72 } #end
    #for (I, -2, 2) object { Egg(<0.12, 0.04, 0>, <0.12, 0.04, 0.045>, White) rotate y * (I * 22 + 60) translate <0.4, 0, -0.3> } #end Ball(<-0.45, 0.06, 0.1>, 0.06, Pink)
#break
#case (11) // a rock in the sea
    Rock(0, <0.9, 0.95, 0.8>) Rock(<0.5, 0, -0.75>, 0.4) torus { 0.93, 0.05 scale <1, 0.3, 0.92> Glow(<220, 248, 255>) } torus { 0.45, 0.04 scale <1, 0.3, 1> translate <0.5, 0, -0.75> Glow(<220, 248, 255>) }
#break
#else // two units of hedge along x
    #for (I, -1.5, 1.5) Bush(x * I * 0.5, <0.72, 0.95, 0.62>) #end
#end
    Done()
}
