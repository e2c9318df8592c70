#include "engine/FrameLoop.h"

int main()
{
    FrameLoop::Run();
}
