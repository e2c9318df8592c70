#pragma once
#include "engine/SceneObject.h"

class TriggerListener;

/// The shape of a world object, for fingers to find and for trigger areas to notice.
class Collider : public Component {
public:
    /// The collider at a point of the world that is drawn topmost; none when there is none.
    static Ref<Collider> At(Vec2 inPoint);
    /// All of them, topmost first.
    static std::vector<Ref<Collider>> AllAt(Vec2 inPoint);

    bool Contains(Vec2 inPoint) const;
    bool Overlaps(const Collider& inOther) const;

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override { f("offset", _offset)("trigger", _isTrigger); }

protected:
    void OnShow() override;
    void OnHide() override;
    /// Its corners about the object's place, in the object's units.
    virtual std::vector<Vec2> Corners() const = 0;
    void Reshape() { _outlineVersion.reset(); }

private:
    struct Outline {
        std::vector<Vec2> corners;
        Vec2 lower, upper;
    };
    /// Where it lies in the world now.
    const Outline& InWorld() const;
    static void NoticeAll();
    void Notice();
    void Tell(void (TriggerListener::*inWhat)(Ref<Collider>), Ref<Collider> inOther);

    Vec2 _offset;
    bool _isTrigger = false;
    std::vector<Ref<Collider>> _inside;

    /// The corners are kept, so that moving asks for no memory.
    mutable std::vector<Vec2> _shape;
    mutable Outline _outline;
    mutable std::optional<uint32_t> _outlineVersion;

    static const bool IS_IN_FRAME;
};

/// Hears the triggers among the colliders of its object: another collider, itself no trigger, came in or went
/// out. Each is told once.
class TriggerListener {
public:
    virtual void OnTriggerEnter(Ref<Collider> inOther) = 0;
    virtual void OnTriggerExit(Ref<Collider> inOther) = 0;
};

class BoxCollider : public Collider {
public:
    void Fields(FieldList& f) override
    {
        Collider::Fields(f);
        f("size", _size);
    }

protected:
    std::vector<Vec2> Corners() const override;

private:
    Vec2 _size{100, 100};
};

class CircleCollider : public Collider {
public:
    void Fields(FieldList& f) override
    {
        Collider::Fields(f);
        f("radius", _radius);
    }

protected:
    std::vector<Vec2> Corners() const override;

private:
    float _radius = 50;
};

/// Any outline that does not cross itself: <PolygonCollider><points><p>0,0</p>…</points></PolygonCollider>
class PolygonCollider : public Collider {
public:
    void SetPoints(std::vector<Vec2> inPoints);
    void Fields(FieldList& f) override
    {
        Collider::Fields(f);
        f("points", _points);
    }

protected:
    std::vector<Vec2> Corners() const override { return _points; }

private:
    std::vector<Vec2> _points;
};
