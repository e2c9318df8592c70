#pragma once
#include "base/OrderedMap.h"
#include "engine/motion/Ease.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;

/// The sparks and props that scenes put into the town for a while, by ids that the scenes choose. They come
/// from the bundle "instance_objects": an iso transform at the top, and what is seen one level below it.
class WorldDecoManager : public Tracked {
public:
    /// What is left out stays as it is.
    struct Param {
        std::optional<Vec2> IndexGrid;
        std::optional<bool> Flip;
        std::optional<Vec3> DetailPosition;
        /// Of a figure's animation.
        bool Loop = false;
    };

    /// They hang below the container, and are hidden and end with it.
    explicit WorldDecoManager(Ref<SceneObject> inContainer) : _container(inContainer) {}

    // An id that is known already is changed; one that isn't known, and a missing template, are passed over.

    void CreateParticles(const std::string& inCustumeId, std::string_view inOutputName, const Param& inParam);
    void ChangeParticles(std::string_view inCustumeId, const Param& inParam);
    /// The height counts in cells too.
    void MoveParticle(Callback<> inCallback, std::string_view inCustomId, Vec2 inIndexGrid, float inHeight,
                      EEase inEase, float inDuration);
    /// Without the callback.
    void StopParticleMoving(std::string_view inCustomId);
    void RemoveParticle(const std::string& inCustumeId);
    void RemoveParticles();
    /// None when there is none of that id.
    Ref<SceneObject> ParticleOf(std::string_view inId) const;

    /// These two call back at once, with the figure or with none.
    void CreateSpineDeco(Callback<Ref<Figure>> inCallback, const std::string& inCustumeId,
                         std::string_view inOutputName, std::string_view inSkinName,
                         std::string_view inAnimationName, const Param& inParam);
    void ChangeSpineDeco(Callback<Ref<Figure>> inCallback, std::string_view inCustomeId,
                         std::string_view inSkinName, std::string_view inAnimationName, const Param& inParam);
    void RemoveSpineDeco(const std::string& inCustumeId);

    /// Also for those that come later. Hidden ones play on.
    void SetVisible(bool inIsVisible);
    void SetParticleVisible(bool inIsVisible);
    void SetSpineDecoVisible(bool inIsVisible);
    /// Only forgets them.
    void Clear();

private:
    Ref<SceneObject> _container;
    OrderedMap<std::string, Ref<Figure>> _skeletonAnimations;
    OrderedMap<std::string, Ref<SceneObject>> _particles;
    bool _particleVisible = true, _spineDecoVisible = true;
};

/// Knows where the town's effects hang.
class WorldMapEffectManager {
public:
    static WorldMapEffectManager& it();
    void SetContainer(Ref<SceneObject> inContainer) { _container = inContainer; }
    Ref<SceneObject> Container() const { return _container; }

private:
    Ref<SceneObject> _container;
};

/// Marks that place.
class WorldEffectContainer : public MRVBehaviour {
protected:
    void OnCreate() override { WorldMapEffectManager::it().SetContainer(sceneObject()); }
};
