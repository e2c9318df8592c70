/*
 * Keeps the bunnies and popcorn machines of a level and converts them to JSON and back. Each of
 * the two parts is read only when its key is there and written only when the part exists, so an
 * absent one stays absent. For the bunnies, the setters keep the mode, the count and the cells in
 * step.
 */
#include "puzzle/level/MissionObjectData.h"
#include "base/Lists.h"

bool BushBunnyData::HasBunnyAt(int inIndex) const
{
    return Lists::Has(BunnyIndice, inIndex);
}

void BushBunnyData::SetExistenceAt(int inIndex, bool inExistence)
{
    if (inExistence)
        Lists::AddOnce(BunnyIndice, inIndex);
    else
        std::erase(BunnyIndice, inIndex);
    // The count follows the list, but the mode isn't touched: a level set to random must first go
    // through SetRandomSettingValue(0).
    BunnyCount = int(BunnyIndice.size());
}

void BushBunnyData::SetRandomSettingValue(int inValue)
{
    // A value of 5 means random with a count of 5; 0 means fixed cells, with none chosen yet. The
    // old cells go either way.
    IsRandomSetting = inValue != 0;
    BunnyIndice.clear();
    BunnyCount = inValue;
}

void BushBunnyData::Import(const Json& inNode)
{
    IsRandomSetting = inNode["isRandomSetting"].Bool();
    BunnyCount = inNode["bunnyCount"].Int();
    FromJson(inNode["bunnyIndice"], BunnyIndice);
}

Json BushBunnyData::Export() const
{
    Json node;
    node.Set("isRandomSetting", IsRandomSetting).Set("bunnyCount", BunnyCount);
    if (!BunnyIndice.empty())
        node.Set("bunnyIndice", ToJson(BunnyIndice));
    return node;
}

void MissionObjectData::Import(const Json& inNode)
{
    if (inNode.Has("bush_bunny"))
        BushBunnyData.Edit().Import(inNode["bush_bunny"]);
    if (inNode.Has("popcorn_machine"))
        FromJson(inNode["popcorn_machine"], PopcornMachineDatas.Edit());
}

Json MissionObjectData::Export() const
{
    Json node = Json::Object();
    if (BushBunnyData)
        node.Set("bush_bunny", BushBunnyData->Export());
    if (PopcornMachineDatas)
        node.Set("popcorn_machine", ToJson(*PopcornMachineDatas));
    return node;
}
