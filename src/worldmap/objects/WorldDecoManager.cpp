/*
 * Makes, changes and removes effects and figures by id, with one map for each kind, and hangs them
 * below the container. The Create methods make an object only for an id that isn't known yet and
 * then pass on to the Change methods, which do the placing in both cases. The grid place goes to
 * the top object, flip and offset to what lies below it. Particles are kept by their top, figures
 * by the inner Figure, whose parent is taken as the top.
 */
#include "worldmap/objects/WorldDecoManager.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/MRVMath.h"
#include "foundation/iso/IsoConfig.h"
#include "foundation/iso/IsoTransform.h"
#include "worldmap/map/TownAssets.h"

COMPONENT(WorldEffectContainer);

namespace {
constexpr const char* BUNDLE = "instance_objects";

void Place(SceneObject& ioTop, const WorldDecoManager::Param& inParam)
{
    if (inParam.IndexGrid)
        ioTop.GetOrAddComponent<IsoTransform>()->SetPosition(
            ExtensionMethod::ConvertToIsoPosition(*inParam.IndexGrid));
}

void Turn(Transform& ioPart, const WorldDecoManager::Param& inParam)
{
    // Replaces the whole scale, so a size set in the template is lost once Flip is given, also
    // with false.
    if (inParam.Flip)
        ioPart.SetLocalScale({*inParam.Flip ? -1.f : 1.f, 1, 1});
    if (inParam.DetailPosition)
        ioPart.SetLocalPosition(*inParam.DetailPosition);
}

void Show(const SceneObject& inParticles, bool inIsVisible)
{
    for (const auto& renderer : inParticles.GetComponentsBelow<Renderer>())
        renderer->SetEnabled(inIsVisible);
}

void Show(Figure& ioFigure, bool inIsVisible)
{
    ioFigure.SetColor(ExtensionMethod::SetAlpha(ioFigure.GetColor(), inIsVisible ? 1 : 0));
}
} // namespace

// ---- Particles

void WorldDecoManager::CreateParticles(const std::string& inCustumeId, std::string_view inOutputName,
                                       const Param& inParam)
{
    // For a known id inOutputName has no effect: the object made earlier is kept and only changed.
    if (!_particles.Has(inCustumeId))
        if (const auto made = TownAssets::Instantiate(BUNDLE, inOutputName, _container))
            _particles[inCustumeId] = made;
    ChangeParticles(inCustumeId, inParam);
}

void WorldDecoManager::ChangeParticles(std::string_view inCustumeId, const Param& inParam)
{
    const auto top = ParticleOf(inCustumeId);
    if (!top)
        return;
    Place(*top, inParam);
    for (size_t i = 0; i < top->ChildCount(); ++i)
        Turn(top->Child(i).transform(), inParam);
    Show(*top, _particleVisible);
}

void WorldDecoManager::MoveParticle(Callback<> inCallback, std::string_view inCustomId, Vec2 inIndexGrid,
                                    float inHeight, EEase inEase, float inDuration)
{
    const auto top = ParticleOf(inCustomId);
    // With nothing to move it still calls back, so a scene that waits for the move can go on.
    if (!top)
        return inCallback();
    const auto place = top->GetOrAddComponent<IsoTransform>();
    // Grid y becomes z, and the height takes y: if the snap size were 2, cell (3, 5) at height 1
    // would give (6, 2, 10).
    const Vec3 goal = Vec3(inIndexGrid.x, inHeight, inIndexGrid.y) * IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    const auto move = [=, from = place->Position()](float inPart) {
        place->SetPosition(Lerp(from, goal, inPart));
    };
    // Bound to the top's transform, which is the handle that StopParticleMoving uses to end it.
    Tween::Number(top->transform(), 0, 1, inDuration, {&*place, move})
        .SetEase(inEase)
        .OnComplete(&*place, [=] {
            // Sets the exact goal before the callback, whatever the last step of the easing gave.
            place->SetPosition(goal);
            inCallback();
        });
}

void WorldDecoManager::StopParticleMoving(std::string_view inCustomId)
{
    if (const auto top = ParticleOf(inCustomId))
        Tween::KillAll(top->transform());
}

void WorldDecoManager::RemoveParticle(const std::string& inCustumeId)
{
    if (const auto top = ParticleOf(inCustumeId))
        top->Destroy();
    _particles.Remove(inCustumeId);
}

void WorldDecoManager::RemoveParticles()
{
    // The member is emptied before the first object is destroyed, so the loop runs over the old
    // content alone.
    for (const auto& [id, top] : std::exchange(_particles, {}))
        if (top)
            top->Destroy();
}

Ref<SceneObject> WorldDecoManager::ParticleOf(std::string_view inId) const
{
    const auto* top = _particles.Find(inId);
    return top ? *top : nullptr;
}

// ---- Figures

void WorldDecoManager::CreateSpineDeco(Callback<Ref<Figure>> inCallback, const std::string& inCustumeId,
                                       std::string_view inOutputName, std::string_view inSkinName,
                                       std::string_view inAnimationName, const Param& inParam)
{
    if (!_skeletonAnimations.Has(inCustumeId))
        if (const auto made = TownAssets::Instantiate(BUNDLE, inOutputName, _container)) {
            // A template without a Figure is of no use here: it is destroyed again, the id stays
            // unknown and the callback gets none.
            if (const auto figure = made->GetComponentBelow<Figure>())
                _skeletonAnimations[inCustumeId] = figure;
            else
                made->Destroy();
        }
    ChangeSpineDeco(std::move(inCallback), inCustumeId, inSkinName, inAnimationName, inParam);
}

void WorldDecoManager::ChangeSpineDeco(Callback<Ref<Figure>> inCallback, std::string_view inCustomeId,
                                       std::string_view inSkinName, std::string_view inAnimationName,
                                       const Param& inParam)
{
    const auto* known = _skeletonAnimations.Find(inCustomeId);
    const Ref<Figure> figure = known ? *known : nullptr;
    if (figure) {
        figure->SetSkin(inSkinName);
        figure->SetAnimation(inAnimationName, inParam.Loop);
        Show(*figure, _spineDecoVisible);
        figure->Advance(0);
        // Relies on the figure being a direct child of the top; were it deeper, the grid place
        // would go to an object in between.
        Place(*figure->sceneObject().Parent(), inParam);
        Turn(figure->transform(), inParam);
    }
    inCallback(figure);
}

void WorldDecoManager::RemoveSpineDeco(const std::string& inCustumeId)
{
    // Destroys the top, not just the figure, or the top would stay behind in the container.
    if (const auto* figure = _skeletonAnimations.Find(inCustumeId); figure && *figure)
        (*figure)->sceneObject().Parent()->Destroy();
    _skeletonAnimations.Remove(inCustumeId);
}

// ---- All of them

void WorldDecoManager::SetVisible(bool inIsVisible)
{
    SetParticleVisible(inIsVisible);
    SetSpineDecoVisible(inIsVisible);
}

void WorldDecoManager::SetParticleVisible(bool inIsVisible)
{
    _particleVisible = inIsVisible;
    for (const auto& [id, top] : _particles)
        if (top)
            Show(*top, inIsVisible);
}

void WorldDecoManager::SetSpineDecoVisible(bool inIsVisible)
{
    _spineDecoVisible = inIsVisible;
    for (const auto& [id, figure] : _skeletonAnimations)
        if (figure)
            Show(*figure, inIsVisible);
}

void WorldDecoManager::Clear()
{
    // The visibility flags stay, so what is created after a Clear while hidden starts hidden too.
    _particles.clear();
    _skeletonAnimations.clear();
}

WorldMapEffectManager& WorldMapEffectManager::it()
{
    // Made at the first call. Container() is empty until a WorldEffectContainer has been created.
    static WorldMapEffectManager manager;
    return manager;
}
