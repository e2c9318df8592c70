#pragma once
#include "base/Fields.h"

/// What the game server sends about itself and the player.
namespace ServerDatas {
/// Why a request failed: in the server's words, or in the game's own when there is no good answer.
struct Error {
    void Fields(FieldList& f) { f("code", code)("msg", msg)("data", data)("api", api); }

    /// No connection, or one that broke; and no answer in time, or one that can't be read.
    static constexpr const char *UNREACHABLE = "-9999", *NO_ANSWER = "-8888";

    std::string code, msg, data, api;
};

/// How the game answers an error of that code: a row of the server's table "error_msgs".
struct ErrorMsgs {
    /// Any other number that the server sends counts as NONE.
    enum Type : int {
        NONE,
        PASS,
        SHOWPOPUP_RETRY,
        SHOWPOPUP_CONFIRM,
        GOTO_TITLE,
        EXIT_GAME,
        MIN_CLIENT_UPDATE,
        BLACK_LIST_USER,
        INVALID_DEVICE_ID
    };
    void Fields(FieldList& f) { f("code", code)("msg", msg)("type", type); }

    int code = 0;
    /// The key of a text.
    std::string msg;
    Type type = NONE;
};
} // namespace ServerDatas

/// What `UserInfo` says of an account. One that is unregistered will be deleted soon.
namespace EUserStatus {
constexpr int NORMAL = 1, UNREGISTERED = 6, BLOCKED = 9;
}
