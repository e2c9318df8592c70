#pragma once
#include "base/Json.h"
#include "base/OrderedMap.h"

/// What levels write of a map from cells to numbers: [{"index":"12", "type":"1"}, …]
inline Json CellsToJson(const OrderedMap<int, int>& inCells, const char* inValueKey)
{
    Json result = Json::Array();
    for (const auto& [index, value] : inCells)
        result.Add(Json::Object().Set("index", index).Set(inValueKey, value));
    return result;
}
