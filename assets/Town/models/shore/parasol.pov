// Kind: melon, lemon, berry.
#include "kit.inc"
#declare Colours = array[3] { Red, Gold, Lilac }
#declare Seconds = array[3] { <150, 220, 120>, White, Pink }
union {
    union {
        Rod(y * 0.03, y * 2.2, 0.04, White) Ball(y * 2.3, 0.08, White)
        union {
            intersection { sphere { 0, 1 } box { <-1, 0, -1>, 1 } scale <1.15, 0.5, 1.15> }
            #for (I, 0.5, 12) sphere { 0, 1 scale <0.07, 0.15, 0.29> translate x * 1.08 rotate y * I * 30 } #end
            Wedges(Colours[Kind], Seconds[Kind], 6) translate y * 1.75
        }
        rotate <6, 0, -6> translate <0.3, 0, 0.3>
    }
    object { Round_Box_Union(<-0.38, 0, -0.8>, <0.38, 0.05, 0.7>, 0.02) Stripes(White, Colours[Kind], z, 0.19) translate <-0.4, 0, -0.3> }
    Egg(<-0.4, 0.12, 0.2>, <0.28, 0.09, 0.16>, Seconds[Kind])
    Done()
}
