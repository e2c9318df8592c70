#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

/// Where something stands in the town and how much room it takes, in iso units. It puts its object at the
/// world position of that place, whose z draws it in front of what stands behind it.
class IsoTransform : public Component {
public:
    Vec3 Position() const { return _position; }
    void SetPosition(Vec3 inPosition);
    Vec3 Size() const { return _size; }
    void SetSize(Vec3 inSize) { _size = inSize; }

    void Fields(FieldList& f) override { f("position", _position)("size", _size); }

protected:
    void OnCreate() override { SetPosition(_position); }

private:
    Vec3 _position, _size;
};
