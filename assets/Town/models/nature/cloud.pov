// A fair-weather cloud: heaped on top, flat below.
#include "kit.inc"
blob {
    threshold 0.5
    #declare Heaps = array[8] { <-1.9, 0.5, 0.75>, <-1.1, 0.75, 1.1>, <-0.2, 1.3, 1.35>, <0.85, 0.95, 1.1>, <1.75, 0.55, 0.8>, <2.35, 0.4, 0.55>, <0, 0.4, 1>, <1, 0.35, 0.8> }
    #for (I, 0, 7) sphere { <Heaps[I].x, Heaps[I].y + 0.5, (I > 5 ? -0.8 : 0)>, Heaps[I].z, 6 } #end
    texture {
        pigment { gradient y color_map { [0.1 srgb <206, 226, 255> / 255] [0.55 srgb 1] } scale 3.2 }
        finish { diffuse 0.42 emission 0.34 }
    }
    rotate y * 45
    Done()
}
