#include "ui/CountFrame.h"
#include "ui/MRVBitmapFont.h"

// The sheet of numbers has a "c" for the comma.
void CountFrame::Write(int inCount, MRVBitmapFont& outNumber, RectTransform& outFrame) const
{
    constexpr float HEIGHT = 54;
    outNumber.SetText(Text::Replace(Text::Format("{0:N0}", inCount), ",", "c"));
    outFrame.SetSize({std::max(outNumber.GetTextWidth() + margin, least), HEIGHT});
}
