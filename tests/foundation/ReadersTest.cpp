/*
 * Feeds text to the foundation's readers, first well formed, then cut short and garbled, and
 * passes when nothing crashes and no exception escapes. The results aren't compared with anything:
 * a helper hands one text to a row of readers, and the test supplies nine samples with 400 damaged
 * variants of each.
 */
#include "base/HeardLog.h"
#include "foundation/helpers/AES.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/MRVExtension.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/StringHelper.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/native/MorvaneResponseHandler.h"
#include "foundation/native/MrvFcmInit.h"
#include <gtest/gtest.h>
#include <random>

namespace {
/// Everything of the foundation that reads a text from outside: from the server, a table, a file or a player.
void ReadAsEverything(const std::string& inText)
{
    using namespace ExtensionMethod;
    IntValue(inText), LongValue(inText), FloatValue(inText), DoubleValue(inText);
    Unescape(inText), Short(inText, 3), UTF8(inText), ConvertClassString(inText);
    StringHelper::StringToList(inText, ',');
    StringHelper::TrimQuotation(inText);
    ItemIdsData::ParseItemIDs(inText);
    MRVCommon::ExtractItemID(inText);
    MRVCommon::CheckVersion(inText, "1.2.3");
    MRVCommon::Truncate(inText, 1, 4);
    MRVCommon::Josa(inText, "이");
    MRVExtension::RemoveEmoji(inText);
    MRVExtension::ConvertToVector3(inText);
    ProjectExtensions::Locale(inText, 12, 0.5f, "text");
    ProjectExtensions::ConvertPost(inText);
    ProjectExtensions::Decrypt(inText);
    TimeUtil::IsToday(inText);
    TimeUtil::GetFullTimeStamp(inText);
    // Parse may yield nothing, so ToText is tried just on a date that was understood.
    if (const auto date = DateTime::Parse(inText))
        date->ToText();
    MorvaneResponseHandler::Instance().OnMorvaneResponseComplete(inText);
    MrvFcm::MorvaneFcmHandler::Instance().OnFcmResponseError(inText);
}
} // namespace

TEST(Readers, NoTextBreaksThem)
{
    AES::Initalize("key");
    const HeardLog log;
    const std::string wholes[] = {"3:20001:1,2:0:500",
                                  "2019-3-7 05:00",
                                  "1.10.5",
                                  "{0} of {1:00} and {2,5:N1}, {{",
                                  "곰[i_ga] 꿀[eul_reul]",
                                  "1.5,-2e30,7",
                                  R"({"action":"INITIALIZE","result":{"status":"0","button":"1"}})",
                                  "%41%zz",
                                  "1715043600000"};
    // The fixed seed brings the same texts in every run, so a failure can be repeated.
    std::mt19937 random(7);
    for (const std::string& whole : wholes) {
        ReadAsEverything(whole);
        for (int round = 0; round < 400; ++round) {
            // The modulus is one more than the size, so the cut leaves anything from no text to
            // the whole one.
            std::string text = whole.substr(0, random() % (whole.size() + 1));
            // Up to three bytes are replaced: in odd rounds by any byte value, which may break a
            // UTF-8 sequence, in even rounds by one of 15 characters that numbers, lists and
            // placeholders are made of. An empty text has no position to draw, hence the second
            // condition.
            for (size_t changes = random() % 4; changes > 0 && !text.empty(); --changes)
                text[random() % text.size()] = char(round % 2 ? random() : "0123456789{}:,-"[random() % 15]);
            ReadAsEverything(text);
        }
    }
}
