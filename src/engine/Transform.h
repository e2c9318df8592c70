#pragma once
#include "base/KeptTogether.h"
#include "engine/Geometry.h"

class SceneObject;
class RectTransform;

/// Where a scene object is: place, angles and scale, relative to its parent. World values are worked out when
/// they are asked for.
class Transform : public Tracked, public KeptTogether<Transform> {
public:
    explicit Transform(SceneObject& inObject, bool inIsRect = false) : _object(inObject), _isRect(inIsRect) {}

    SceneObject& sceneObject() const { return _object; }
    /// The parent's, or nullptr.
    Transform* Parent() const { return _parent; }

    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 inPosition);
    Vec3 LocalAngles() const { return _angles; }
    void SetLocalAngles(Vec3 inAngles);
    /// About z alone.
    void SetLocalAngle(float inAngle) { SetLocalAngles({_angles.x, _angles.y, inAngle}); }
    Vec3 LocalScale() const { return _scale; }
    void SetLocalScale(Vec3 inScale);
    void SetLocalScale(float inScale) { SetLocalScale({inScale, inScale, inScale}); }

    Vec3 Position() const { return World().at; }
    void SetPosition(Vec3 inPosition);
    Vec3 Angles() const { return World().Angles(); }
    void SetAngles(Vec3 inAngles);

    const Matrix& World() const
    {
        if (!_isCurrent)
            WorkOutWorld();
        return _world;
    }
    Vec3 ToWorld(Vec3 inLocal) const { return World().Point(inLocal); }
    Vec3 ToLocal(Vec3 inWorld) const { return World().Inverse().Point(inWorld); }
    /// Grows whenever the world values may have changed; who keeps something derived from them compares it.
    uint32_t Version() const { return _version; }

    /// The rectangle of an interface element; none for others.
    RectTransform* AsRect();
    const RectTransform* AsRect() const { return const_cast<Transform*>(this)->AsRect(); }

protected:
    friend class SceneObject;
    /// This and everything below it has to work out its world values again.
    void Invalidate();
    void TakeValues(const Transform& inOther);
    void WorkOutWorld() const;

    SceneObject& _object;
    Transform* _parent = nullptr;
    Vec3 _position, _angles, _scale{1, 1, 1};
    mutable Matrix _world;
    mutable bool _isCurrent = false;
    /// World values below were worked out from these.
    mutable bool _isFollowed = false;
    const bool _isRect;
    uint32_t _version = 0;
};

/// The rectangle of an interface element. Its corners hang on anchors in the parent's rectangle (0 to 1), its
/// local origin is its pivot.
class RectTransform final : public Transform {
public:
    explicit RectTransform(SceneObject& inObject) : Transform(inObject, true) {}

    Vec2 AnchorMin() const { return _anchorMin; }
    Vec2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vec2 inMin, Vec2 inMax);
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 inPivot);
    /// The pivot's place relative to the anchors.
    Vec2 AnchoredPosition() const { return _position.XY(); }
    void SetAnchoredPosition(Vec2 inPosition);
    /// How much larger the rectangle is than the space between its anchors.
    Vec2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vec2 inSize);
    /// The lower left and upper right corners relative to their anchors.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsets(Vec2 inMin, Vec2 inMax);

    Vec2 Size() const;
    /// Sets the size and keeps the anchors.
    void SetSize(Vec2 inSize);
    /// In local units, so the pivot lies at (0, 0).
    Rect Bounds() const;

private:
    friend class Transform;
    Vec2 ParentSize() const;
    /// From the parent's pivot to where an anchored position of zero lies.
    Vec2 AnchorPoint() const;

    Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f}, _sizeDelta{100, 100};
};
