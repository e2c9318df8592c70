/*
 * Measures how fast Json parses text, reads binary, writes text and fills an object with many
 * names. The first three share one table, built at its first use and constant from then on; the
 * last prepares its own names before the timing starts.
 */
#include "base/Json.h"
#include <benchmark/benchmark.h>

/// Rows like those of the server's tables, about 3 MB of text.
static const Json& Table()
{
    static const Json table = [] {
        Json result;
        for (int i = 0; i < 12000; ++i) {
            Json row;
            // Columns 0, 3, 6 and 9 hold text and the other eight numbers: in row 5, column_3 is
            // "item name 5" and column_4 is 20.
            for (int column = 0; column < 12; ++column)
                row.Set("column_" + std::to_string(column),
                        column % 3 ? Json(i * column) : Json("item name " + std::to_string(i)));
            result.Set(std::to_string(60000 + i), std::move(row));
        }
        return result;
    }();
    return table;
}

static void JsonParse(benchmark::State& inState)
{
    const std::string text = Table().ToText();
    for (auto _ : inState)
        benchmark::DoNotOptimize(Json::Parse(text));
    inState.SetBytesProcessed(int64_t(inState.iterations() * text.size()));
}
BENCHMARK(JsonParse)->Unit(benchmark::kMillisecond);

static void JsonFromBinary(benchmark::State& inState)
{
    const std::string bytes = Table().ToBinary();
    for (auto _ : inState)
        benchmark::DoNotOptimize(Json::FromBinary(bytes));
    inState.SetBytesProcessed(int64_t(inState.iterations() * bytes.size()));
}
BENCHMARK(JsonFromBinary)->Unit(benchmark::kMillisecond);

static void JsonToText(benchmark::State& inState)
{
    for (auto _ : inState)
        benchmark::DoNotOptimize(Table().ToText());
}
BENCHMARK(JsonToText)->Unit(benchmark::kMillisecond);

/// 1 for names as an attacker would choose them: the standard library's hash puts them side by side. They
/// should take no longer than others.
static void JsonOfChosenNames(benchmark::State& inState)
{
    std::vector<std::string> names;
    // With 1, a name passes if its hash modulo 65,536 is below 256. That is about one in 256, so
    // some five million numbers are tried for 20,000 names; with 0 nearly all pass.
    for (int i = 0; names.size() < 20'000; ++i)
        if (std::string name = std::to_string(i);
            (std::hash<std::string>()(name) % 65'536 < 256) == (inState.range() == 1))
            names.push_back(std::move(name));
    for (auto _ : inState) {
        Json object;
        for (const std::string& name : names)
            object.Set(name, "");
        benchmark::DoNotOptimize(object);
    }
}
BENCHMARK(JsonOfChosenNames)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
