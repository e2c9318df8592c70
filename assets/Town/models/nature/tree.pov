// Kind: 0 oak, 1 lime, 2 cherry, 3 apple, 4 maple, 5 poplar.
#include "kit.inc"
#declare Below = array[6] { <52, 150, 76>, <96, 176, 62>, <244, 112, 160>, <60, 158, 72>, <236, 124, 48>, <60, 156, 84> }
#declare Above = array[6] { <142, 212, 82>, <200, 228, 92>, <255, 200, 216>, <150, 214, 84>, <255, 208, 84>, <164, 218, 90> }
#declare Sizes = array[6] { <1.2, 1.05, 1.2>, <0.98, 0.98, 0.98>, <1.08, 0.9, 1.08>, <0.9, 0.85, 0.9>, <1, 0.95, 1>, <0.62, 1.3, 0.62> }
#declare Size = Sizes[Kind];
#declare Middle = y * (0.85 + Size.y * 1.05);
#declare Chance = seed(Kind + 3);
union {
    cone { 0, 0.26 * Size.x, Middle, 0.13 Paint((Kind = 1 ? Cream * 0.95 : Bark)) }
    #for (I, 1, 5) object { Taper(<0.1, 0.3, 0>, 0.13, <0.32, 0.07, 0>, 0.07, (Kind = 1 ? Cream * 0.95 : Bark)) rotate y * I * 72 scale <Size.x, 1, Size.x> } #end
    object { Puff(26, 0.82, 0.42, Below[Kind], Above[Kind]) scale Size translate Middle }
    #if (Kind = 3) #for (I, 1, 17) Ball(Middle + vrotate(OnBall(I, 19), y * 50) * Size * 1.13, 0.115, Red) #end #end
    #if (Kind = 2) #for (I, 1, 22) Blossom(Middle + vrotate(OnBall(I, 23), y * 50) * Size * 1.15, 0.075, White) #end #end
    Done()
}
