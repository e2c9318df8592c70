// Figures and particles that are there only for the scene, by ids of its own choosing.
#include "engine/motion/Figure.h"
#include "story/script/BaseScriptEventData.h"
#include "worldmap/objects/WorldDecoManager.h"
#include "worldmap/town/WorldMapManager.h"

namespace {
WorldDecoManager& Props()
{
    // Looked up anew at each call, so no event holds on to the manager of an earlier town. Neither
    // pointer is checked: a town has to be there.
    return *WorldMapManager::Instance->DecoManager();
}

WorldDecoManager::Param PlacementOf(const EventParameters& p)
{
    return {p.Find<Vec2>("IndexGrid"), p.Find<bool>("Flip"), p.Find<Vec3>("DetailPosition")};
}

class DecoUpdater : public PropEvent {
    void Parse(const EventParameters& p) override
    {
        _custumeId = OwnId(p.Convert("CustumeId"));
        _decoName = p.Convert("DecoName");
        _skinName = p.Convert("SkinName");
        _animationName = p.Convert("AnimationName");
        _loopCount = p.Convert("LoopCount", 0);
        _destroy = p.Convert("Destroy", false);
        _param = PlacementOf(p);
        // A count below 1, which includes a missing one, means an endless loop. From 1 on, the
        // animation is started once per run and `OnPlayed` does the counting.
        _param.Loop = _loopCount < 1;
    }
    void Play() override
    {
        Props().CreateSpineDeco({this, [this](Ref<Figure> inFigure) { _figure = inFigure; }}, _custumeId,
                                _decoName, _skinName, _animationName, _param);
        // The callback above must have set `_figure` by now for the runs to be waited for. An
        // endless loop has no last run, so it completes at once and the figure stays.
        if (_figure && _loopCount > 0)
            _figure->Completed.Add(this, &DecoUpdater::OnPlayed);
        else
            OnComplete();
    }
    // Another event of the scene may have taken it away.
    void Update(float) override
    {
        // Without the figure its `Completed` can't fire any more, and the event would hang.
        if (!_figure)
            OnComplete();
    }
    void OnPlayed(const std::string&)
    {
        // `Play` has started the first run already. With a `LoopCount` of 3 the counter goes to 1
        // and 2, each starting another run, and at 3 the event ends.
        if (++_currentLoopCount < _loopCount)
            return _figure->SetAnimation(_animationName, false);
        // The handler goes before the event completes, so a figure that stays in the town can't
        // complete it a second time.
        _figure->Completed.Remove(this, &DecoUpdater::OnPlayed);
        if (_destroy)
            Destroy();
        OnComplete();
    }
    void Destroy() override { Props().RemoveSpineDeco(_custumeId); }
    bool IsParticle() const override { return false; }

    std::string _custumeId, _decoName, _skinName, _animationName;
    int _loopCount = 0, _currentLoopCount = 0;
    bool _destroy = false;
    WorldDecoManager::Param _param;
    Ref<Figure> _figure;
};

class ParticleUpdater : public PropEvent {
    void Parse(const EventParameters& p) override
    {
        _custumeId = OwnId(p.Convert("CustumeId"));
        _particleName = p.Convert("ParticleName");
        _param = PlacementOf(p);
    }
    // Completes at once; the particle outlives the event until something removes it by its id.
    void Play() override
    {
        Props().CreateParticles(_custumeId, _particleName, _param);
        OnComplete();
    }
    void Destroy() override { Props().RemoveParticle(_custumeId); }
    bool IsParticle() const override { return true; }

    std::string _custumeId, _particleName;
    WorldDecoManager::Param _param;
};

class ParticleMoving : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        // Passed through `OwnId` just as in `ParticleUpdater`, so the same id in the script leads
        // to the same particle.
        _customId = OwnId(p.Convert("CustumeId"));
        _indexGrid = p.Convert("IndexGrid", Vec2());
        _height = p.Convert("Height", 0.f);
        _duration = p.Convert("Duration", 0.f);
        _ease = p.Convert("Ease", EEase::LINEAR);
    }
    void Play() override
    {
        Props().MoveParticle(Completion(), _customId, _indexGrid, _height, _ease, _duration);
    }
    void Update(float) override
    {
        // Covers a particle that was never made or is removed on its way, for which the completion
        // given to `MoveParticle` might not come.
        if (!Props().ParticleOf(_customId))
            OnComplete();
    }
    void Skip() override
    {
        // The movement is stopped first, so it doesn't run on after the event is over.
        Props().StopParticleMoving(_customId);
        OnComplete();
    }

    std::string _customId;
    Vec2 _indexGrid;
    float _height = 0, _duration = 0;
    EEase _ease = EEase::LINEAR;
};

class ParticleRemover : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        // Spaces aren't taken out here, so the ids have to be written as "a,b". Without any,
        // `Play` removes just what `All` asks for.
        if (const std::string ids = p.Convert("CustumeIds"); !ids.empty())
            for (const std::string& id : Text::Split(ids, ','))
                _customIds.push_back(OwnId(id));
        _all = p.Convert("All", false);
    }
    void Play() override
    {
        if (_all)
            Props().RemoveParticles();
        for (const std::string& id : _customIds)
            Props().RemoveParticle(id);
        OnComplete();
    }
    // The removal happens in a skipped scene too, or its particles would be left in the town.
    void Skip() override { Play(); }

    std::vector<std::string> _customIds;
    /// Those of other scenes too.
    bool _all = false;
};

using Kind = ScriptEventKind;
// "CustumeId" and "CustumeIds" are spelled as `Parse` reads them. Changing one side alone would
// cut the scripts off from the parameter.
constexpr Kind KINDS[] = {
    Kind::Of<DecoUpdater>(
        "DecoUpdater",
        "CustumeId DecoName SkinName AnimationName LoopCount Destroy IndexGrid Flip DetailPosition Loop"),
    Kind::Of<ParticleUpdater>("ParticleUpdater", "CustumeId ParticleName IndexGrid Flip DetailPosition"),
    Kind::Of<ParticleMoving>("ParticleMoving", "CustumeId IndexGrid Height Duration Ease"),
    Kind::Of<ParticleRemover>("ParticleRemover", "All CustumeIds"),
};
} // namespace

constinit const std::span<const ScriptEventKind> PROP_KINDS = KINDS;
