#pragma once
#include "base/Callback.h"

/// How a call of the messenger has ended.
struct KGResult {
    enum ECode {
        Success = 200,
        AlreadyUsedIDPAccount = 406,
        /// No answer, or none that can be read.
        NetworkFailure = 1001,
        NotAuthorized = 3002,
        InvalidParameter = 4000,
        ExceedMonthlyUsage = 7001,
        ExceedDailyUsage = 7002,
        MessageSettingDisabled = 7101,
        /// The player has no messenger to have friends in.
        NotKakaoTalkUser = 7202,
    };
    int code = Success;
    std::string message;

    bool isSuccess() const { return code == Success; }
    std::string ToString() const { return std::to_string(code) + " " + message; }
};

/// Every call of the messenger answers once, in a later frame.
template <class... More> using KGCallback = Callback<const KGResult&, More...>;
