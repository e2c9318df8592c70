#include "worldmap/characters/CharacterManager.h"
#include "base/Log.h"
#include "base/Random.h"
#include "foundation/GameServices.h"
#include "foundation/iso/IsoConfig.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "worldmap/map/TownAssets.h"

Routine CharacterManager::Init(Ref<SceneObject> inCharacterContainer)
{
    _characterContainer = inCharacterContainer;
    _characterObjectList.clear();
    for (const auto& entry : UserDataManager::Instance().UserCharacterList())
        if (const auto* record = ServerModel::Instance().character_set.Find(entry.characterId);
            record && record->Visible)
            CreateCharacter({}, entry.characterId, record->Index(), false, false);
    co_return;
}

void CharacterManager::CreateCharacter(Callback<Ref<CharacterObject>> inCallback,
                                       const std::string& inCharacterId, Vec2 inIndex, bool isSave,
                                       bool isScript)
{
    const auto* record = ServerModel::Instance().character_set.Find(inCharacterId);
    auto character = GetCharacter(inCharacterId);
    const bool isNew = !character;
    if (!isNew) {
        character->Stop();
    } else if ((character = Instantiate(inCharacterId))) {
        character->sceneObject().SetActive(!record || record->Visible);
        character->fixedStatus = record && record->Fixed;
    } else {
        return inCallback(nullptr);
    }
    if (record && record->Fixed && !isScript) {
        character->StandAs(*record);
    } else {
        character->SetTo(ExtensionMethod::ConvertToIsoPosition(inIndex));
        character->PlaySpineAnimationWithDirection(character->GetRandomIdleAnimationName(), -1,
                                                   ECharacterDirection::BOTTOM_LEFT);
    }
    character->SetCurrentAlpha(0);
    character->SetVisible(true);
    if (isNew && isSave)
        SaveCharacterList();
    inCallback(character);
}

Ref<CharacterObject> CharacterManager::Instantiate(const std::string& inCharacterId)
{
    const auto& rows = Statics::Instance().character;
    const auto* row = rows.Find(inCharacterId);
    if (!row || row->resource_id.empty()) {
        Log::Error(Text::Format("{0}  resourceId = null \n static count :  {1}", inCharacterId, rows.size()));
        return nullptr;
    }
    if (Services.AssetbundleUrl(row->resource_id).empty())
        return nullptr;
    const auto object =
        TownAssets::Instantiate(row->resource_id, row->skeleton_data_name, _characterContainer);
    if (!object) {
        Log::Error(Text::Format("{0} is Null.", row->skeleton_data_name));
        return nullptr;
    }
    const auto character = object->GetComponent<CharacterObject>();
    character->Init(this, *row);
    return _characterObjectList[inCharacterId] = character;
}

void CharacterManager::RemoveCharacter(const std::string& inCharacterId)
{
    if (const auto character = GetCharacter(inCharacterId))
        character->sceneObject().Destroy();
    _characterObjectList.Remove(inCharacterId);
}

void CharacterManager::Clear()
{
    for (const auto& [id, character] : std::exchange(_characterObjectList, {}))
        if (character)
            character->sceneObject().Destroy();
}

Ref<CharacterObject> CharacterManager::GetCharacter(std::string_view inCharacterId) const
{
    const auto* found = _characterObjectList.Find(inCharacterId);
    return found ? *found : nullptr;
}

Ref<CharacterObject> CharacterManager::GetRandomPC() const
{
    std::vector<Ref<CharacterObject>> own;
    for (const auto& [id, character] : _characterObjectList)
        if (character->Type() == CharacterObject::ECharacterType::PC)
            own.push_back(character);
    return own.empty() ? nullptr : own[Random::Int(0, int(own.size()))];
}

void CharacterManager::SetVisible(bool inIsVisible)
{
    for (const auto& [id, character] : _characterObjectList)
        character->SetVisible(inIsVisible);
}

void CharacterManager::SaveCharacterList() const
{
    std::vector<UserDataManager::UserWorldCharacter> present;
    for (const auto& [id, character] : _characterObjectList)
        if (character->IsEnable())
            present.push_back({id, character->isoTransform()->Position()});
    UserDataManager::Instance().SetCharacterList(std::move(present));
}
