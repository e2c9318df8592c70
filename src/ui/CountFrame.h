#pragma once

class MRVBitmapFont;
class RectTransform;

/// The frame of a counter, which grows with its number.
struct CountFrame {
    /// How much wider than its number it is, and how wide at least.
    float margin, least;

    /// Writes a count, and makes its frame fit.
    void Write(int inCount, MRVBitmapFont& outNumber, RectTransform& outFrame) const;
};
constexpr CountFrame COIN_FRAME = {140, 180}, STAR_FRAME = {100, 0};
