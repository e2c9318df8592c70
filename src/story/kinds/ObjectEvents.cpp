// What stands in the town. Only what happens to a whole group is remembered.
#include "app/popups/SimplePopup.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/kinds/InTown.h"
#include "story/missions/MissionOutcome.h"
#include "story/script/BaseScriptEventData.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/town/WorldMapMessages.h"

namespace {
using InTown::Objects;

std::vector<std::string> StructuresOf(const std::optional<std::string>& inGroupId)
{
    std::vector<std::string> ids;
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (row.selection_group_id == inGroupId)
            ids.push_back(id);
    return ids;
}

class UpdateObject : public BaseScriptEventData {
    enum class EObjectEventType { None, Remove, Update };

    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, EObjectEventType> TYPES[] = {
            {"None", EObjectEventType::None},
            {"Remove", EObjectEventType::Remove},
            {"Update", EObjectEventType::Update}};
        _objectName = p.Convert("ObjectName");
        _animationName = p.Convert("AnimationName");
        _completeAnimationName = p.Convert("CompleteAnimationName");
        _objectEventType = p.Member<EObjectEventType>(p.Convert("EventType", "None"), TYPES);
    }
    void Play() override
    {
        if (_objectEventType == EObjectEventType::Update)
            Objects().CreateObject(_objectName, _animationName, 0, Completion());
        else if (_objectEventType == EObjectEventType::Remove)
            Objects().RemoveObject(_objectName, _animationName, Completion());
    }
    void Skip() override { Objects().SkipAnimatedObject(_objectName); }

    std::string _objectName, _animationName, _completeAnimationName;
    EObjectEventType _objectEventType = EObjectEventType::None;
};

/// One structure after the other, at most one a frame.
class UpdateObjectGroup : public BaseScriptEventData {
    enum class EEventType { Update = 1, Remove };

    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, EEventType> TYPES[] = {{"Update", EEventType::Update},
                                                                     {"Remove", EEventType::Remove}};
        _groupName = p.Find<std::string>("GroupName");
        _animationName = p.Find<std::string>("AnimationName");
        _completeAnimationName = p.Convert("CompleteAnimationName");
        _minTimeSpace = p.Convert("MinTimeSpace", 0.f);
        _maxTimeSpace = std::max(p.Convert("MaxTimeSpace", 0.f), _minTimeSpace);
        _selectable = p.Convert("Selectable", false);
        _isRemoval = p.Member<EEventType>(p.Convert("EventType"), TYPES) == EEventType::Remove;
    }
    void Play() override
    {
        _objectList = StructuresOf(_groupName);
        _objCount = int(_objectList.size());
        if (_objectList.empty())
            OnComplete();
        else if (_selectable && !_isRemoval)
            UserDataManager::Instance().SetSkinData(*_groupName, 0);
    }
    void Update(float inDeltaTime) override
    {
        if (_leftTime > 0)
            _leftTime -= inDeltaTime;
        if (_leftTime > 0 || _playingTargetObjectIdx == _objectList.size())
            return;
        _leftTime += Random::Float(_minTimeSpace, _maxTimeSpace);
        const std::string& id = _objectList[_playingTargetObjectIdx++];
        const std::string animation = _animationName.value_or(_completeAnimationName);
        const Callback<> done(this, [=, this] { OnStructureDone(id); });
        if (_isRemoval)
            Objects().RemoveObject(id, animation, done);
        else
            Objects().CreateObject(id, animation, 0, done);
    }
    void OnStructureDone(const std::string& inId)
    {
        if (!_isRemoval) {
            const auto object = Objects().GetObject(inId);
            // Another event may have taken it over.
            if (object && object->CurrentAniId() == _animationName && !_completeAnimationName.empty())
                object->ChangeAnimation(_completeAnimationName, object->CurrentLayer());
        } else if (auto* record = ServerModel::Instance().structure_stat_set.Find(inId)) {
            record->enable = false;
        }
        if (--_objCount <= 0)
            OnComplete();
    }
    void Replay(MissionOutcome& ioOutcome) const override
    {
        for (const std::string& id : StructuresOf(_groupName))
            if (_isRemoval)
                ioOutcome.structures.At(id).Set(MissionOutcome::ENABLE_KEY, false);
            else
                ioOutcome.Show(id, _completeAnimationName.empty() ? MissionOutcome::IDLE_KEY
                                                                  : _completeAnimationName);
    }

    std::optional<std::string> _groupName, _animationName;
    std::string _completeAnimationName;
    float _minTimeSpace = 0, _maxTimeSpace = 0;
    bool _selectable = false, _isRemoval = false;

    std::vector<std::string> _objectList;
    size_t _playingTargetObjectIdx = 0;
    /// Those that haven't come to their end, and the seconds until the next begins.
    int _objCount = 0;
    float _leftTime = 0;
};

/// Who doesn't choose gets the first skin.
class SelectObjectSkin : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _targetGroupId = p.Convert("GroupId", "None");
        if (!FirstSkin())
            p.Refuse(_targetGroupId, "group with skins");
        _selectedSkinId = FirstSkin()->id;
    }
    const ServerStatics::WorldStructureSkin* FirstSkin() const
    {
        return Statics::Instance().world_structure_skin.First(
            [this](auto& inSkin) { return inSkin.target_group_id == _targetGroupId; });
    }
    void Play() override
    {
        if (StructuresOf(_targetGroupId).empty())
            return OnComplete();
        if (FirstSkin())
            return Publish(MessageWorldMapUI::MessagePlaySkinSelection{
                _targetGroupId, {this, &SelectObjectSkin::OnChosen}, true});
        SimplePopup::Alert("E_CANNOT_CHANGE_SKIN", {}, {.isLoadingLayer = true});
        OnComplete();
    }
    // A panel that is on its way in or out drops the question, and nobody answers. Then this is over when the
    // panel has closed.
    void Update(float) override
    {
        if (!WorldMapManager::Instance->IsSkinSelectionActive())
            OnComplete();
    }
    void OnChosen(const std::string& inSkinId)
    {
        if (!inSkinId.empty())
            _selectedSkinId = inSkinId;
        OnComplete();
    }
    void Replay(MissionOutcome& ioOutcome) const override
    {
        if (const auto* skin = Statics::Instance().world_structure_skin.Find(_selectedSkinId))
            for (const std::string& id : StructuresOf(_targetGroupId))
                ioOutcome.Show(id, skin->result_ani_key);
        const auto* owned = ServerModel::Instance().structure_skins_set.Find(_targetGroupId);
        if (!(ioOutcome.isByAdmin && owned && !owned->usingSkinId().empty() &&
              owned->HasSkin(_selectedSkinId)))
            Lists::AddOnce(ioOutcome.skins, _selectedSkinId);
    }

    std::string _targetGroupId, _selectedSkinId;
};

class ObjectForceMoving : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _indexGrid = p.Convert("IndexGrid", Vec2());
        _objectName = p.Convert("ObjectName");
        _animationName = p.Convert("AnimationName");
        _destinationAnimationName = p.Convert("DestinationAnimationName", WorldObject::ANIM_IDLE);
        _time = p.Convert("Time", 0.f);
    }
    void Play() override
    {
        if (!(_object = Objects().GetObject(_objectName)))
            return OnComplete();
        _object->ForceMove(ExtensionMethod::ConvertToIsoPosition(_indexGrid), _animationName, _time,
                           Completion());
    }
    // Another event may have removed it on its way.
    void Update(float) override
    {
        if (!_object)
            OnComplete();
    }
    void Skip() override
    {
        InTown::Camera().RemoveFollowingTargets();
        if (_object) {
            _object->SkipForceMove();
            _object->ChangeAnimation(_destinationAnimationName, _object->CurrentLayer());
        }
        OnComplete();
    }

    Vec2 _indexGrid;
    std::string _objectName, _animationName, _destinationAnimationName;
    float _time = 0;
    Ref<WorldObject> _object;
};

class ToggleObject : public BaseScriptEventData {
    void Parse(const EventParameters& p) override { _objectName = p.Convert("ObjectName"); }
    void Play() override
    {
        if (const auto object = Objects().GetObject(_objectName))
            object->SwitchToggle();
        OnComplete();
    }

    std::string _objectName;
};

class OpenArea : public BaseScriptEventData {
    void Parse(const EventParameters& p) override { AreaNumber = p.Convert("AreaNumber", 1); }
    void Play() override
    {
        Objects().OpenArea(AreaNumber);
        OnComplete();
    }
    void Replay(MissionOutcome&) const override
    {
        WorldMapUserFlagDataManager::Instance().SetOpeningAreaId(AreaNumber);
    }

    int AreaNumber = 0;
};

/// A cell that the player's characters go to by themselves. Nothing changes until the mission is done.
class UpdateActionPoint : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        Enable = p.Convert("Enable", true);
        IndexGrid = ExtensionMethod::ConvertToIndex(p.Convert("IndexGrid", Vec2()));
        ScriptName = p.Convert("ScriptName");
        EventType = p.Convert("EventType");
    }
    void Replay(MissionOutcome&) const override
    {
        if (EventType == "Remove")
            WorldMapUserFlagDataManager::Instance().RemoveActionPointData(IndexGrid);
        else if (EventType == "Update")
            WorldMapUserFlagDataManager::Instance().SetActionPointData(IndexGrid, ScriptName, Enable);
    }

    TileIndexer IndexGrid;
    bool Enable = true;
    std::string ScriptName, EventType;
};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<UpdateObject>("UpdateObject", "ObjectName AnimationName CompleteAnimationName EventType"),
    Kind::Of<UpdateObjectGroup>(
        "UpdateObjectGroup",
        "GroupName AnimationName CompleteAnimationName MinTimeSpace MaxTimeSpace Selectable EventType"),
    Kind::Of<SelectObjectSkin>("SelectObjectSkin", "GroupId"),
    Kind::Of<ObjectForceMoving>("ObjectForceMoving",
                                "IndexGrid ObjectName AnimationName DestinationAnimationName Time"),
    Kind::Of<ToggleObject>("ToggleObject", "ObjectName"),
    Kind::Of<OpenArea>("OpenArea", "AreaNumber"),
    Kind::Of<UpdateActionPoint>("UpdateActionPoint", "IndexGrid Enable ScriptName EventType"),
};
} // namespace

constinit const std::span<const ScriptEventKind> OBJECT_KINDS = KINDS;
