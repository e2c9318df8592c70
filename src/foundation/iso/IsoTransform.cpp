/*
 * Keeps the iso position and moves the object to its projection; moving the object directly leaves
 * _position unchanged.
 */
#include "foundation/iso/IsoTransform.h"
#include "engine/Transform.h"
#include "foundation/iso/IsoConfig.h"

COMPONENT(IsoTransform);

void IsoTransform::SetPosition(Vec3 inPosition)
{
    _position = inPosition;
    transform().SetPosition(IsoConfig::Instance().ToWorld(inPosition));
}
