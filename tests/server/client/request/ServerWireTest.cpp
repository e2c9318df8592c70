#include "server/client/request/ServerWire.h"
#include "storage/Gzip.h"
#include <gtest/gtest.h>

using ServerWire::Parameters;

TEST(ServerWire, RequestsArriveAsTheyWereWritten)
{
    const Parameters parameters = {{"dummy", "638706000000000000"},
                                   {"empty", ""},
                                   {"text", "a b&c=d+e%41 \"{[|]}\" \t é 곰 \x7f"},
                                   {"msg", std::string(5000, 'x')}};
    EXPECT_EQ(ServerWire::ReadRequest(ServerWire::WriteRequest(parameters)), parameters);
}

// Games that are out there write it this way.
TEST(ServerWire, TheFormStaysAsItIs)
{
    const Parameters parameters = {
        {"dummy", "638706000000000000"}, {"device_id", "guest_device_id"}, {"msg", "a b&c"}, {"name", "é"}};
    EXPECT_EQ(
        ServerWire::ReadRequest(
            "_data="
            "AkVdVE8IVQQJAAYHVQlRAARVBgkAAFJRFQZVEwxTUGwPUA9QRQNHQzlUVU9fVgZoWFMQXBZeXFEfBxMLBlNED1IPVVhAUwY"
            "WBw0%3D&_t=v1_7&_c=a17be242"),
        parameters);
}

TEST(ServerWire, DamagedRequestsAreRefused)
{
    const std::string good = ServerWire::WriteRequest({{"user_id", "42"}});
    ASSERT_TRUE(ServerWire::ReadRequest(good));
    std::string changed = good;
    ++changed[7];
    const std::string check = good.substr(good.rfind('&'));
    for (const std::string& body :
         {changed, good.substr(0, good.size() - 1), good + "&more=1", std::string(), std::string("&&"),
          std::string("_data&_t&_c"), "_data=AAAA&_t=v1_100" + check, "_data=AAAA&_t=v1_-1" + check,
          "_data=AAAA&_t=v1_" + check, "_data=?&_t=v1_1" + check})
        EXPECT_EQ(ServerWire::ReadRequest(body), std::nullopt) << body;
}

TEST(ServerWire, AnswersArePackedOrPlain)
{
    const Json data = Json().Set("notice", std::string(300'000, 'n'));
    const std::string packed = ServerWire::WriteAnswer(1715043600000, data);
    EXPECT_LT(packed.size(), 3000u);
    const auto text = ServerWire::ReadAnswer("text/html; custom/gzip", packed);
    ASSERT_TRUE(text);
    EXPECT_EQ(Json::Parse(*text)["_stm"].Text(), "1715043600000");
    EXPECT_EQ(Json::Parse(*text)["data"], data);

    EXPECT_EQ(ServerWire::ReadAnswer("application/json", "{}"), "{}");
    EXPECT_EQ(ServerWire::ReadAnswer("custom/gzip", "{}"), std::nullopt);
    EXPECT_EQ(ServerWire::ReadAnswer("custom/gzip", packed.substr(0, packed.size() / 2)), std::nullopt);
}
