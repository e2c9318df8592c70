// The big wheel faces the camera, so that its picture can turn. Kind 1 is the wheel, 2 to 5 are its cars, 6 is all in one.
#include "kit.inc"
#declare Hub = y * 4.5;
#declare Colours = array[4] { Red, Gold, Teal, Lilac }
#macro Stand()
    Drum(0, y * 0.22, 2.05, 0.08, Stone) object { Round_Cylinder_Union(y * 0.1, y * 0.36, 1.8, 0.08) Wedges(Pink, White, 8) }
    union {
        #for (I, -1, 1, 2) Taper(<I * 1.45, 0.4, 0.45>, 0.19, Hub + z * 0.1, 0.12, Blue) Ball(<I * 1.45, 0.42, 0.45>, 0.28, White) #end
        Rod(<-0.95, 1.8, 0.33>, <0.95, 1.8, 0.33>, 0.09, Blue) Rod(<-0.55, 2.95, 0.23>, <0.55, 2.95, 0.23>, 0.08, Blue)
        #for (I, 0, 1) Slab(<-0.55, 0, -2.35 + I * 0.25>, <0.55, 0.14 + I * 0.13, -1.6>, 0.05, Plank) #end
        rotate y * 45
    }
    #if (Asleep) #for (I, 1, 7) Blades(vrotate(-z * 2.1, y * (I * 27 - 60)), 8, 0.7, Leaf) #end #end
    // Only the shadow knows of the wheel above.
    #if (Shadow) torus { 2.4, 0.16 rotate <90, 45, 0> translate Hub * 0.7 } #end
#end
#macro Rim() union {
    torus { 2.7, 0.12 rotate x * 90 Paint(Red * 0.95) } torus { 1.75, 0.075 rotate x * 90 Paint(Gold * 0.92) }
    #for (I, 0, 7) union {
        Rod(0, x * 2.7, 0.06, White * 0.86) Ball(<1.75, 0, -0.05>, 0.12, Colours[mod(I, 4)])
        #for (K, 1, 2) sphere { <2.7, 0, -0.1>, 0.085 #if (Asleep) Paint(Stone * 0.8) #else Glow(<255, 236, 170>) #end rotate z * K * 15 } #end
        Egg(<0.45, 0, -0.1>, <0.28, 0.17, 0.1>, Red) rotate z * I * 45
    } #end
    Egg(-z * 0.15, <0.3, 0.3, 0.18>, Gold) rotate ToCamera translate Hub
} #end
#macro Car(C) union {
    Ball(0, 0.1, Gold) intersection { sphere { 0, 1 } box { <-1, 0, -1>, 1 } scale <0.46, 0.26, 0.46> translate -y * 0.32 Wedges(C, White, 4) }
    #for (I, 0, 3) object { Rod(<0.34, -0.3, 0>, <0.34, -0.85, 0>, 0.025, White) rotate y * (I * 90 + 10) } #end
    intersection { sphere { 0, 1 } box { -1, <1, 0, 1> } scale <0.44, 0.4, 0.44> translate -y * 0.82 Paint(C) }
    Ring(-y * 0.82, 0.41, 0.05, White) cylinder { -y * 0.83, -y * 0.81, 0.38 Paint(C * 0.7) }
    translate Hub
} #end
union {
#switch (Kind)
#case (0) Stand() #break
#case (1) Rim() #break
#case (6) Stand() Rim()
    #for (N, 0, 7) object { Car(Colours[mod(N, 4)]) translate vrotate(vrotate(x * 2.7, z * N * 45) - z, ToCamera) } #end
#break
#else Car(Colours[Kind - 2])
#end
    Done()
}
