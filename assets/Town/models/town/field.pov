// Kind: 0 carrots, 1 their first leaves, 2 cabbages, 3 wheat, 4 lavender, 5 pumpkins.
#include "kit.inc"
union {
    Slab(<-1.65, 0, -1.65>, <1.65, 0.1, 1.65>, 0.045, Soil)
    #for (Row, -1.5, 1.5)
        union { cylinder { -x * 1.3, x * 1.3, 0.3 } sphere { -x * 1.3, 0.3 } sphere { x * 1.3, 0.3 } scale <1, 0.4, 1> translate <0, 0.12, Row * 0.78> Paint(Soil * 1.12) }
        #for (I, -2, 2)
            #declare At = <I * 0.6 + Any(-0.04, 0.04), 0.22, Row * 0.78>;
            #switch (Kind)
            #case (0) Taper(At, 0.12, At + y * 0.17, 0.17, Amber) object { Blades(0, 6, 0.55, Leaf) scale <1.6, 1, 1.6> translate At + y * 0.28 } #break
            #case (1) object { Blades(0, 3, 0.2, <150, 220, 90>) scale <2, 1, 2> translate At } #break
            #case (2) Ball(At + y * 0.13, 0.18, <186, 230, 130>) #for (K, 1, 5) Egg(At + vrotate(<0.15, 0.05, 0>, y * K * 72), <0.15, 0.12, 0.15>, Leaf) #end #break
            #case (3) #for (K, 1, 9)
                #declare Top = At + <Any(-0.3, 0.3), Any(0.5, 0.7), Any(-0.28, 0.28)>;
                cylinder { (At + Top) / 2 * <1, 0, 1> + y * 0.1, Top, 0.025 Paint(<226, 180, 70>) } Egg(Top, <0.07, 0.17, 0.07>, <255, 212, 96> * Any(0.94, 1))
            #end #break
            #case (4) Egg(At, <0.28, 0.2, 0.26>, Pine) #for (K, 1, 12) Egg(At + y * 0.14 + OnBall(K + 5, 17) * 0.24, <0.06, 0.15, 0.06>, Lilac * Any(0.92, 1.08)) #end #break
            #else
                #if (mod(I + Row + 3.5, 2)) Egg(At, <0.22, 0.07, 0.2>, Leaf)
                #else #for (K, 1, 7) Egg(At + vrotate(<0.13, 0.15, 0>, y * K * 51), <0.16, 0.2, 0.16>, Amber) #end Rod(At, At + y * 0.4, 0.04, Pine) #end
            #end
        #end
    #end
    #if (Kind < 2)
        #for (Side, 0, 3) object { Rod(<-1.68, 0.12, 1.68>, <1.68, 0.12, 1.68>, 0.11, Plank) rotate y * Side * 90 } #end
        union { Rod(y * 0.1, y * 0.9, 0.04, Wood) Slab(<-0.32, 0.7, -0.07>, <0.32, 1.12, 0>, 0.03, White) Taper(<-0.15, 0.8, -0.08>, 0.02, <0.06, 0.94, -0.08>, 0.07, Amber)
            Egg(<0.16, 1.01, -0.08>, <0.08, 0.06, 0.03>, Leaf) rotate y * 30 translate <-1.6, 0, 1.6> }
    #end
    Done()
}
