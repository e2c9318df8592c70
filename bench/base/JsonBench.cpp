#include "base/Json.h"
#include <benchmark/benchmark.h>

/// Rows like those of the server's tables, about 3 MB of text.
static const Json& Table()
{
    static const Json table = [] {
        Json result;
        for (int i = 0; i < 12000; ++i) {
            Json row;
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
