#pragma once
#include "foundation/iso/IsoConfig.h"
#include "foundation/iso/IsoTransform.h"

/// A way to bring what stands in the town into the order of drawing.
class IsoSortingStrategy {
public:
    virtual ~IsoSortingStrategy() = default;
    /// It has come, or has moved.
    virtual void Resolve(Ref<IsoTransform> inTransform) = 0;
    virtual void Sort() = 0;
    virtual std::vector<Ref<IsoTransform>> Entities() const = 0;
    virtual void Remove(Ref<IsoTransform> inTransform) = 0;
};

/// Lets such a strategy sort in each frame in which something has moved. The town needs none: the depth of
/// its things sorts them.
class IsoHelper : public Component {
public:
    static IsoHelper& it();

    float IsoAngle() const { return _isoAngle; }
    /// 0 to 90. It reaches the projection only until that has been used.
    void SetIsoAngle(float inAngle);
    void Init() { SetIsoAngle(_isoAngle); }

    void Resolve(Ref<IsoTransform> inTransform);
    void Remove(Ref<IsoTransform> inTransform);

    std::unique_ptr<IsoSortingStrategy> SortingStrategy;

protected:
    void OnUpdate() override;

private:
    bool _dirty = true;
    float _isoAngle = IsoConfig::Instance().ISO_ANGLE;
};
