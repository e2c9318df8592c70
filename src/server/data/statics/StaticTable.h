#pragma once
#include "base/Fields.h"

template <auto KEY> struct KeyOf;
template <class R, class K, K R::*KEY> struct KeyOf<KEY> {
    using Row = R;
    using Key = K;
};

/// Rows by one of their columns, in the order in which the server sent them. The last of one key counts.
///
///     StaticTable<&Stage::number> stages;
template <auto KEY>
class StaticTable : public OrderedMap<typename KeyOf<KEY>::Key, typename KeyOf<KEY>::Row> {
public:
    using Row = typename KeyOf<KEY>::Row;

    void Fill(const Json& inRows)
    {
        this->clear();
        for (const Json& object : inRows.Items()) {
            if (!object.IsObject())
                continue;
            Row row;
            if constexpr (requires { row.DecodeFromJson(object); })
                row.DecodeFromJson(object);
            else
                FromJson(object, row);
            (*this)[row.*KEY] = row;
        }
    }

    /// nullptr when none fits.
    template <class F> const Row* First(F inFits) const
    {
        for (const auto& [key, row] : *this)
            if (inFits(row))
                return &row;
        return nullptr;
    }
    template <class F> std::vector<const Row*> All(F inFits) const
    {
        std::vector<const Row*> rows;
        for (const auto& [key, row] : *this)
            if (inFits(row))
                rows.push_back(&row);
        return rows;
    }

    /// Drops the others.
    template <class F> void Keep(F inFits)
    {
        StaticTable kept;
        for (auto& [key, row] : *this)
            if (inFits(row))
                kept[key] = std::move(row);
        *this = std::move(kept);
    }
};
