// Where the friends live.
#include "house.inc"
union {
    House(4.2, 3.1, 2.35, Cream, Red)
    object { Door(Blue) translate <-0.75, 0, -1.55> } object { Window(Blue) translate <1, 1.2, -1.55> }
    object { Window(Blue) rotate y * 90 translate <-2.1, 1.25, 0> } object { Porthole(0.26) rotate y * 90 translate <-2.1, 2.75, 0> }
    union {
        Slab(<-0.95, -1.1, -0.7>, <0.95, 0.05, 0.7>, 0.05, Cream) Roof(1.9, 1.4, 0.66, Cream, Red) object { Porthole(0.32) rotate y * 90 translate <-0.95, -0.05, 0> }
        scale 0.7 rotate -y * 90 translate <-0.75, 3.35, -0.8>
    }
    Chimney(<1.15, 3.55, -0.4>, 0.8)
    Garden(<-2.25, 0, -1.6>, White) Garden(<2.1, 0, -1.85>, Pink)
    Done()
}
