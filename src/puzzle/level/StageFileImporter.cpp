/*
 * Turns the text of a level into a StageData. The ways in that take text or a path meet in
 * ImportWithData, which unpacks or parses the text, hands the document to Parse and turns a
 * std::runtime_error from either into a log line. Parse first checks the board's size and the
 * range of the numbers, then fills the level part by part, and touches the shared board size only
 * at its end. Code that calls Parse or Unpack directly has to handle exceptions itself.
 */
#include "puzzle/level/StageFileImporter.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "storage/MRVZip.h"

namespace {
/// The largest of ours is 100,001, a goal of hidden objects. The game adds and multiplies them as
/// integers.
constexpr float LARGEST_NUMBER = 1'000'000;

// Goes through the tree depth first and stops at the first number out of range. Members called
// "stage_name" are skipped at every depth, so digits in a name can't get a level refused.
bool HasTooLargeNumber(const Json& inNode)
{
    const auto isTooLarge = [](const Json::Member& inMember) {
        return inMember.key != "stage_name" && HasTooLargeNumber(inMember.value);
    };
    // The comparison is negated instead of written with > because each comparison with NaN is
    // false: this way NaN counts as too large. 1,000,000 itself passes, and the sign doesn't
    // matter.
    return std::ranges::any_of(inNode.Members(), isTooLarge) ||
           std::ranges::any_of(inNode.Items(), HasTooLargeNumber) ||
           !(std::abs(inNode.Float()) <= LARGEST_NUMBER);
}

// Logs and gives the empty result in one, so that a check in Parse can return it directly.
std::nullopt_t Refuse(std::string_view inWhy)
{
    Log::Error("This is no level: " + std::string(inWhy));
    return std::nullopt;
}

// The list comes out exactly inCount long, so it can be indexed by each cell of the board. Missing
// cells become 0 and surplus ones are cut: on a board of 3 by 3, a list of 7 gains two zeros and a
// list of 10 loses its last entry.
std::vector<int> ReadCells(const Json& inArray, int inCount)
{
    auto cells = FromJson<std::vector<int>>(inArray);
    cells.resize(inCount);
    return cells;
}
} // namespace

Json StageFileImporter::Unpack(std::string_view inText)
{
    // A failed decoding shows as an empty result, not as an exception, so it is turned into the
    // type that ImportWithData catches.
    const auto bytes = Text::FromBase64(inText);
    if (!bytes)
        throw std::runtime_error("A compressed level is no Base64");
    return Json::FromBinary(MRVZip::Decompress(*bytes), "level");
}

std::optional<StageData> StageFileImporter::Import(const std::string& inPath)
{
    if (const auto text = Disk::Read(inPath))
        return ImportWithData(*text, inPath.find("Compressed") != std::string::npos);
    Log::Error("There is no level " + inPath);
    return std::nullopt;
}

std::optional<StageData> StageFileImporter::ImportWithData(std::string_view inText, bool isCompressed)
{
    // Parse runs inside the try too, so a std::runtime_error while the fields are read ends like a
    // damaged text: logged, and no level.
    try {
        return Parse(isCompressed ? Unpack(inText) : Json::Parse(inText, "level"));
    } catch (const std::runtime_error& error) {
        Log::Error(error.what());
        return std::nullopt;
    }
}

std::optional<StageData> StageFileImporter::ImportWithCompressedData(std::string_view inText)
{
    return ImportWithData(inText, true);
}

std::optional<StageData> StageFileImporter::Parse(const Json& inDocument)
{
    const int columns = inDocument["board_size_h"].Int(), rows = inDocument["board_size_v"].Int();
    const auto isSide = [](int inSide) { return inSide >= 1 && inSide <= BoardSize::MOST_PER_SIDE; };
    // Both sides are checked before the product is taken, so it is one of two positive, bounded
    // numbers. It has to stay below PLANT_INDEX_DELTA so that the greatest cell index, columns *
    // rows - 1, does too. ReadCells allocates by this product later.
    if (!isSide(columns) || !isSide(rows) || columns * rows >= IndexUtil::PLANT_INDEX_DELTA)
        return Refuse("its board has no valid size");
    // One pass over the whole document also covers the parts that read themselves further down,
    // such as the missions and the weather.
    if (HasTooLargeNumber(inDocument))
        return Refuse(Text::Format("a number in it is beyond {0}", LARGEST_NUMBER));

    StageData stage;
    stage.StageMode = EStageMode(inDocument["stage_mode"].Int());
    stage.StageIndex = inDocument["index"].Int();
    stage.StageName = inDocument["stage_name"].Text();
    stage.TurnCount = inDocument["turn"].Int();
    stage.TimeSec = inDocument["time"].Float();
    // Without the key the field keeps the value that a new StageData has; the same goes for the
    // next one.
    if (inDocument.Has("tutorialId"))
        stage.TutorialId = inDocument["tutorialId"].Int();
    if (inDocument.Has("robot_cleaner_max_value"))
        stage.RobotCleanerMaxValue = inDocument["robot_cleaner_max_value"].Float();
    for (const Json& type : inDocument["possible_block_types"].Items())
        stage.AddPossibleBlockType(type.Int());
    // The exporter leaves out this key and the next when their lists are empty, so a missing key
    // means no cells here.
    for (const Json& index : inDocument["indice_to_create_cleaner"].Items())
        stage.AddIndexToCreateCleaner(index.Int());
    for (const Json& index : inDocument["cleaner_forbidden_indice"].Items())
        stage.AddCleanerForbiddenIndex(index.Int());
    stage.BoardDatas = ReadCells(inDocument["board_data"], columns * rows);
    stage.BlockDatas = ReadCells(inDocument["block_data"], columns * rows);
    stage.GravityDatas = ReadCells(inDocument["gravity_data"], columns * rows);

    // Without the key the condition stops before Edit, so the level gets no mission part. Import
    // gives false for a repeated goal, which refuses the level.
    if (inDocument.Has("mission_data") && !stage.MissionData.Edit().Import(inDocument["mission_data"]))
        return Refuse("a goal is there twice");
    const auto readPart = [&](const char* inKey, auto& outPart) {
        if (inDocument.Has(inKey))
            outPart.Edit().Import(inDocument[inKey]);
    };
    readPart("weather_data", stage.WeatherData);
    readPart("obstacle_data", stage.ObstacleData);
    readPart("trigger_data", stage.TriggerData);
    readPart("mission_object_data", stage.MissionObjectData);
    readPart("facility_data", stage.FacilityData);
    // These two get their node even when the key is missing, which is how the exporter stores a
    // part without content.
    stage.HiddenObjData.Import(inDocument["hidden_obj"]);
    stage.GravityEffectData.Import(inDocument["gravity_effect"]);

    if (inDocument.Has("gully_data"))
        FromJson(inDocument["gully_data"], stage.GullyDataList.Edit());
    // An empty list makes its part as well.
    const auto readEach = [&](const char* inKey, auto& outPart, auto inRead) {
        // This keeps such a part through a round trip, because the exporter asks whether the part
        // is there, not whether it has entries.
        if (inDocument.Has(inKey))
            outPart.Edit();
        for (const Json& entry : inDocument[inKey].Items())
            inRead(entry);
    };
    readEach("water_way_data", stage.WaterwayDataList, [&](const Json& inEntry) {
        // The id is passed in because the default constructor would count the waterways of the
        // current level, not of the one being read. An "id" in the entry is then read into the
        // same field.
        FromJson(inEntry, stage.AddWaterwayData(WaterwayData(stage.GetWaterwaySetCount())));
    });
    // FloatingWay needs one entry for each cell of Way, since SetFloatingObjectTypeAt uses a
    // position found in Way to write into it. Five cells with four entries would let it write past
    // the end.
    for (const WaterwayData& way : *stage.WaterwayDataList)
        if (way.Way.size() != way.FloatingWay.size())
            return Refuse("what swims on a waterway does not fit its cells");
    readEach("plant_data", stage.BlockPlantData, [&](const Json& inEntry) {
        BlockPlantData spawner;
        spawner.Import(inEntry);
        stage.AddBlockPlantData(std::move(spawner));
    });
    readEach("item_enable_indice_data", stage.ItemEnableIndice, [&](const Json& inEntry) {
        stage.SetItemEnableIndex(inEntry["item_id"].Int(), FromJson<std::vector<int>>(inEntry["indice"]));
    });
    readEach("floating_data", stage.FloatingData, [&](const Json& inEntry) {
        stage.SetFloatingObjectAt(inEntry["index"].Int(), inEntry["type"].Int());
    });
    for (const Json& bottle : inDocument["fairy_bottle_data"].Items())
        stage.SetFairyBottleFairyCount(bottle["index"].Int(), bottle["count"].Int());

    // No check may follow this line, or a refused level would leave its size behind. Rows come
    // first: a board 7 wide and 9 high is Set(9, 7).
    BoardSize::Set(rows, columns);
    return stage;
}
