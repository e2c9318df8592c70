/*
 * Turns a level into one JSON object and back. `Write` puts the basic values and cell lists first,
 * then the optional parts, and leaves out the key of a part that the level lacks. `Read` checks
 * the board size before anything else, fills a fresh `StageData` and sets the global board size as
 * its last step. A key added on one side needs its counterpart on the other, or the value is lost
 * on the way through a file.
 */
#include "puzzle/board/StageDocument.h"
#include "base/Log.h"
#include "puzzle/board/CellsToJson.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/StageData.h"

Json StageDocument::Write(const StageData& inStage)
{
    Json document;
    document.Set("stage_name", inStage.StageName)
        .Set("turn", inStage.TurnCount)
        .Set("stage_mode", int(inStage.StageMode))
        .Set("time", inStage.TimeSec)
        .Set("tutorialId", inStage.TutorialId)
        .Set("robot_cleaner_max_value", inStage.RobotCleanerMaxValue)
        .Set("possible_block_types", ToJson(inStage.GetPossibleBlockTypes()));
    // Left out when empty. `Read` loops over this key without asking whether it is there, so it
    // relies on a missing key giving no items.
    if (!inStage.GetIndiceToCreateCleaner().empty())
        document.Set("indice_to_create_cleaner", ToJson(inStage.GetIndiceToCreateCleaner()));
    if (!inStage.GetCleanerForbiddenIndice().empty())
        document.Set("cleaner_forbidden_indice", ToJson(inStage.GetCleanerForbiddenIndice()));
    // The size comes from static values and not from `inStage`, so a level has to be written while
    // the board has that level's size.
    document.Set("board_size_h", StageData::COL_COUNT)
        .Set("board_size_v", StageData::ROW_COUNT)
        .Set("board_data", ToJson(inStage.BoardDatas))
        .Set("block_data", ToJson(inStage.BlockDatas))
        .Set("gravity_data", ToJson(inStage.GravityDatas));

    // A part that is not set leaves no key, and `readPart` in turn makes no part without one.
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
    if (inStage.BlockPlantData) {
        // The array is entered first and then filled in place, so the key is there even when no
        // spawner is. The list is flat: two spawners at one index and one at another give three
        // entries.
        Json& spawners = document.Set("plant_data", Json::Array()).At("plant_data");
        for (const auto& [index, list] : *inStage.BlockPlantData)
            for (const BlockPlantData& spawner : list)
                spawners.Add(spawner.Export());
    }
    if (inStage.ItemEnableIndice) {
        Json& items = document.Set("item_enable_indice_data", Json::Array()).At("item_enable_indice_data");
        for (const auto& [item, indice] : *inStage.ItemEnableIndice)
            items.Add(Json::Object().Set("item_id", item).Set("indice", ToJson(indice)));
    }
    if (inStage.FloatingData)
        document.Set("floating_data", CellsToJson(*inStage.FloatingData, "type"));
    writePart("obstacle_data", inStage.ObstacleData);
    writePart("trigger_data", inStage.TriggerData);
    writePart("mission_object_data", inStage.MissionObjectData);
    writePart("facility_data", inStage.FacilityData);
    // This part and the next are plain members that always exist, so they are asked whether they
    // hold anything.
    if (inStage.HiddenObjData.HasHiddenObject())
        document.Set("hidden_obj", inStage.HiddenObjData.Export());
    if (inStage.GravityEffectData.HasEffectData())
        document.Set("gravity_effect", inStage.GravityEffectData.Export());
    if (!inStage.FairyBottleData.empty())
        document.Set("fairy_bottle_data", CellsToJson(inStage.FairyBottleData, "count"));
    return document;
}

namespace {
// Returns `std::nullopt_t` so that a caller can log and leave with one `return`.
std::nullopt_t Refuse(std::string_view inWhy)
{
    Log::Error("This is no level: " + std::string(inWhy));
    return std::nullopt;
}

// Makes the list fit the board, since later code finds a cell by its index. With 6 cells, a list
// of 4 gets two zeros at its end, and one of 8 loses its last two.
std::vector<int> ReadCells(const Json& inArray, int inCount)
{
    auto cells = FromJson<std::vector<int>>(inArray);
    cells.resize(inCount);
    return cells;
}
} // namespace

std::optional<StageData> StageDocument::Read(const Json& inDocument)
{
    const int columns = inDocument["board_size_h"].Int(), rows = inDocument["board_size_v"].Int();
    const auto isSide = [](int inSide) { return inSide >= 1 && inSide <= BoardSize::MOST_PER_SIDE; };
    // Indices from `PLANT_INDEX_DELTA` on belong to spawners outside the board, so the cells have
    // to stay below it. The sides are checked first, so that only numbers within range are
    // multiplied.
    if (!isSide(columns) || !isSide(rows) || columns * rows >= IndexUtil::PLANT_INDEX_DELTA)
        return Refuse("its board has no valid size");

    StageData stage;
    stage.StageMode = EStageMode(inDocument["stage_mode"].Int());
    stage.StageIndex = inDocument["index"].Int();
    stage.StageName = inDocument["stage_name"].Text();
    stage.TurnCount = inDocument["turn"].Int();
    stage.TimeSec = inDocument["time"].Float();
    // Without the key, the value that a fresh `StageData` has stays.
    if (inDocument.Has("tutorialId"))
        stage.TutorialId = inDocument["tutorialId"].Int();
    if (inDocument.Has("robot_cleaner_max_value"))
        stage.RobotCleanerMaxValue = inDocument["robot_cleaner_max_value"].Float();
    for (const Json& type : inDocument["possible_block_types"].Items())
        stage.AddPossibleBlockType(type.Int());
    for (const Json& index : inDocument["indice_to_create_cleaner"].Items())
        stage.AddIndexToCreateCleaner(index.Int());
    for (const Json& index : inDocument["cleaner_forbidden_indice"].Items())
        stage.AddCleanerForbiddenIndex(index.Int());
    stage.BoardDatas = ReadCells(inDocument["board_data"], columns * rows);
    stage.BlockDatas = ReadCells(inDocument["block_data"], columns * rows);
    stage.GravityDatas = ReadCells(inDocument["gravity_data"], columns * rows);

    // The only import whose result is looked at: a failure here refuses the whole level.
    if (inDocument.Has("mission_data") && !stage.MissionData.Edit().Import(inDocument["mission_data"]))
        return Refuse("a goal is there twice");
    // `Edit` is called only when the key is there, so that a part the document lacks stays unset
    // and `Write` leaves it out again.
    const auto readPart = [&](const char* inKey, auto& outPart) {
        if (inDocument.Has(inKey))
            outPart.Edit().Import(inDocument[inKey]);
    };
    readPart("weather_data", stage.WeatherData);
    readPart("obstacle_data", stage.ObstacleData);
    readPart("trigger_data", stage.TriggerData);
    readPart("mission_object_data", stage.MissionObjectData);
    readPart("facility_data", stage.FacilityData);
    stage.HiddenObjData.Import(inDocument["hidden_obj"]);
    stage.GravityEffectData.Import(inDocument["gravity_effect"]);

    const auto readList = [&](const char* inKey, auto& outList) {
        if (inDocument.Has(inKey))
            FromJson(inDocument[inKey], outList.Edit());
    };
    readList("water_way_data", stage.WaterwayDataList);
    readList("gully_data", stage.GullyDataList);
    // Both lists run side by side, one entry for a cell, so differing lengths refuse the level.
    for (const WaterwayData& way : *stage.WaterwayDataList)
        if (way.Way.size() != way.FloatingWay.size())
            return Refuse("what swims on a waterway does not fit its cells");

    // An empty list makes its part as well.
    const auto readEach = [&](const char* inKey, auto& outPart, auto inRead) {
        if (inDocument.Has(inKey))
            outPart.Edit();
        for (const Json& entry : inDocument[inKey].Items())
            inRead(entry);
    };
    // The entries come from a flat list; the stage sorts them in again by what the spawner itself
    // says.
    readEach("plant_data", stage.BlockPlantData, [&](const Json& inEntry) {
        BlockPlantData spawner;
        spawner.Import(inEntry);
        stage.AddBlockPlantData(std::move(spawner));
    });
    readEach("item_enable_indice_data", stage.ItemEnableIndice, [&](const Json& inEntry) {
        FromJson(inEntry["indice"], stage.ItemEnableIndice.Edit()[inEntry["item_id"].Int()]);
    });
    readEach("floating_data", stage.FloatingData, [&](const Json& inEntry) {
        stage.SetFloatingObjectAt(inEntry["index"].Int(), inEntry["type"].Int());
    });
    // If an index comes twice, the last count stays.
    for (const Json& bottle : inDocument["fairy_bottle_data"].Items())
        stage.FairyBottleData[bottle["index"].Int()] = bottle["count"].Int();

    // Comes after the last refusal, so that a refused document leaves the board size as it was.
    // Nothing above may count on the new size yet. Mind the order: rows first, then columns.
    BoardSize::Set(rows, columns);
    return stage;
}
