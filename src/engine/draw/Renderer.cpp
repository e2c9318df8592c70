#include "engine/draw/Renderer.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawingOrder.h"

Renderer::Renderer()
{
    DrawingOrder::Add(*this);
}

Renderer::~Renderer()
{
    DrawingOrder::Remove(*this);
}

bool Renderer::IsSeenBy(const Camera& inCamera) const
{
    return !inCamera.ShowsOnlyCanvases();
}
