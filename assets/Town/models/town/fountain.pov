// Kind 1 is overgrown.
#include "kit.inc"
union {
    #for (I, 0, 15) object { Slab(<-0.31, 0, 1.28>, <0.31, 0.46, 1.62>, 0.1, Stone * Any(0.96, 1.05)) rotate y * I * 22.5 } #end
    Ring(y * 0.48, 1.45, 0.13, White)
    Taper(y * 0.3, 0.3, y * 1, 0.16, White) Ring(y * 1.2, 0.7, 0.09, White) cone { y * 0.82, 0.15, y * 1.17, 0.72 Paint(White) }
    Taper(y * 1.2, 0.16, y * 1.7, 0.08, White) Ring(y * 1.85, 0.32, 0.06, White) cone { y * 1.62, 0.08, y * 1.83, 0.33 Paint(White) } Ball(y * 2.05, 0.15, Gold)
#if (Asleep)
    cylinder { 0, y * 0.15, 1.35 Paint(Sand * 0.8) }
    #if (Kind)
        #for (I, 1, 15) Blades(vrotate(<(mod(I, 2) ? 0.95 : 1.72), 0.1 * mod(I, 2), 0>, y * I * 47), 8, Any(0.7, 1.2), <70, 200, 20>) #end
        #for (I, 1, 16) Egg(vrotate(<0.72, 1.28 - 0.09 * mod(I, 4), 0>, y * (I * 11 + 40)), <0.12, 0.1, 0.12>, <60, 190, 30>) #end
    #end
#else
    cylinder { 0, y * 0.36, 1.35 Glow(<84, 196, 240>) } cylinder { y * 1.17, y * 1.22, 0.66 Glow(Glass) } cylinder { y * 1.83, y * 1.87, 0.3 Glow(Glass) }
    #for (I, 0, 7) union {
        sphere_sweep { linear_spline 6 #for (K, 0, 5) <0.72 + K * 0.06, 1.27 - K * K * 0.036, 0>, 0.04 #end }
        torus { 0.12, 0.025 translate <1.02, 0.36, 0> } Glow(<206, 242, 255>) rotate y * (I * 45 + 22)
    } #end
#end
    Done()
}
