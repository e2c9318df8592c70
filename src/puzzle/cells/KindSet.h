#pragma once
#include "base/Common.h"

/// The kinds that a rule holds for, written as a table and asked like a function:
///
///     inline constexpr KindSet IsSwappableType = KindSet::AllBut({WOODS, BUSHES, SEAL});
///     if (IsSwappableType(block)) …
class KindSet {
public:
    /// One kind, or all from the first to the last.
    struct Range {
        constexpr Range(int inOnly) : first(inOnly), last(inOnly) {}
        constexpr Range(int inFirst, int inLast) : first(inFirst), last(inLast) {}
        int first, last;
    };

    constexpr KindSet(std::initializer_list<Range> inRanges)
    {
        for (const Range& range : inRanges)
            for (int kind = range.first; kind <= range.last; ++kind)
                _bits[kind / 64] |= uint64_t(1) << kind % 64;
    }
    /// Every other number as well, negative ones and 0 included.
    static constexpr KindSet AllBut(std::initializer_list<Range> inRanges)
    {
        KindSet set(inRanges);
        for (uint64_t& bits : set._bits)
            bits = ~bits;
        set._hasOthers = true;
        return set;
    }

    constexpr bool operator()(int inKind) const
    {
        return unsigned(inKind) < 64 * WORDS ? _bits[inKind / 64] >> inKind % 64 & 1 : _hasOthers;
    }

private:
    // A bit for each kind below 384: no rule names a greater one.
    static constexpr unsigned WORDS = 6;
    uint64_t _bits[WORDS] = {};
    bool _hasOthers = false;
};
