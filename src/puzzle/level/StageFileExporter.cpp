#include "puzzle/level/StageFileExporter.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "puzzle/level/CellsToJson.h"
#include "puzzle/level/StageData.h"
#include "storage/MRVZip.h"

static Json ToDocument(const StageData& inStage)
{
    Json document;
    document.Set("stage_name", inStage.StageName)
        .Set("turn", inStage.TurnCount)
        .Set("stage_mode", int(inStage.StageMode))
        .Set("time", inStage.TimeSec)
        .Set("tutorialId", inStage.TutorialId)
        .Set("robot_cleaner_max_value", inStage.RobotCleanerMaxValue)
        .Set("possible_block_types", ToJson(inStage.GetPossibleBlockTypes()));
    if (!inStage.GetIndiceToCreateCleaner().empty())
        document.Set("indice_to_create_cleaner", ToJson(inStage.GetIndiceToCreateCleaner()));
    if (!inStage.GetCleanerForbiddenIndice().empty())
        document.Set("cleaner_forbidden_indice", ToJson(inStage.GetCleanerForbiddenIndice()));
    // The size is read from the class, not from a field of inStage. The importer cuts or fills the
    // three lists below to the product of these two numbers, so their lengths have to match it: 63
    // entries each for 7 by 9.
    document.Set("board_size_h", StageData::COL_COUNT)
        .Set("board_size_v", StageData::ROW_COUNT)
        .Set("board_data", ToJson(inStage.BoardDatas))
        .Set("block_data", ToJson(inStage.BlockDatas))
        .Set("gravity_data", ToJson(inStage.GravityDatas));

    const auto writePart = [&](const char* inKey, const auto& inPart) {
        if (inPart)
            document.Set(inKey, inPart->Export());
    };
    writePart("mission_data", inStage.MissionData);
    writePart("weather_data", inStage.WeatherData);
    if (inStage.WaterwayDataList)
        document.Set("water_way_data", ToJson(*inStage.WaterwayDataList));
    if (inStage.GullyDataList)
        document.Set("gully_data", ToJson(*inStage.GullyDataList));
    // Spawners of the whole map go into one flat array, so two keys with 2 and 1 of them give
    // three entries. The map's key is not written: the importer passes on the spawner alone, which
    // therefore has to carry its own place.
    if (inStage.BlockPlantData) {
        // At gives the array inside the document, so what the loops add lands there without a
        // second Set.
        Json& spawners = document.Set("plant_data", Json::Array()).At("plant_data");
        for (const auto& [index, list] : *inStage.BlockPlantData)
            for (const BlockPlantData& spawner : list)
                spawners.Add(spawner.Export());
    }
    if (inStage.ItemEnableIndice) {
        // An item 3 with the cells 10 and 11 becomes {"item_id": 3, "indice": [10, 11]}.
        Json& items = document.Set("item_enable_indice_data", Json::Array()).At("item_enable_indice_data");
        for (const auto& [item, indice] : *inStage.ItemEnableIndice)
            items.Add(Json::Object().Set("item_id", item).Set("indice", ToJson(indice)));
    }
    // The importer reads each entry back by "index" and the name given here, so the two sides have
    // to agree on it.
    if (inStage.FloatingData)
        document.Set("floating_data", CellsToJson(*inStage.FloatingData, "type"));
    writePart("obstacle_data", inStage.ObstacleData);
    writePart("trigger_data", inStage.TriggerData);
    writePart("mission_object_data", inStage.MissionObjectData);
    writePart("facility_data", inStage.FacilityData);
    if (inStage.HiddenObjData.HasHiddenObject())
        document.Set("hidden_obj", inStage.HiddenObjData.Export());
    if (inStage.GravityEffectData.HasEffectData())
        document.Set("gravity_effect", inStage.GravityEffectData.Export());
    if (!inStage.FairyBottleData.empty())
        document.Set("fairy_bottle_data", CellsToJson(inStage.FairyBottleData, "count"));
    return document;
}

std::string StageFileExporter::Pack(const Json& inDocument)
{
    // Unpack undoes these three steps in reverse, so a change of their order or number has to be
    // made in both places.
    return Text::ToBase64(MRVZip::Compress(inDocument.ToBinary()));
}

std::string StageFileExporter::ToText(const StageData& inStage, bool isCompressed)
{
    const Json document = ToDocument(inStage);
    return isCompressed ? Pack(document) : document.ToLines();
}

bool StageFileExporter::Export(const StageData& inStage, const std::string& inPath, bool isCompressed)
{
    return Disk::Write(inPath, ToText(inStage, isCompressed));
}
