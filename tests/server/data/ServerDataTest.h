#pragma once
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include <gtest/gtest.h>

/// Records and rows as the server writes them, at times of its own zone.
class ServerDataTest : public testing::Test {
protected:
    ServerDataTest()
    {
        // They put their own answers into `Services` when they are made.
        ServerModel::Instance();
        Statics::Instance();
    }
    ~ServerDataTest() override { Services = {}; }

    static DateTime SetTime(const std::string& inTime)
    {
        const DateTime time = TimeUtil::GetDate(inTime);
        Services.ServerNow = [now = MRVCommon::ConvertToUTCTime(time).UnixMilliseconds()] { return now; };
        return time;
    }
    template <class Record> static Record Read(std::string_view inJson)
    {
        Record record;
        record.DecodeFromJson(Json::Parse(inJson));
        return record;
    }
};
