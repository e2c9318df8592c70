#pragma once
#include "engine/Component.h"

class Label;

/// Goes with the pointer through the world, and tells its place and where the thing below it stands.
class MouseFollower : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    Ref<Label> text;
};

/// Names the cell below the pointer, and says when nobody can walk there. It begins switched off.
class MousePositionText : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Ref<Label> text;
};
