#pragma once
#include "server/client/model/ServerModel.h"

/// What the model does with each member of an answer.
struct AnswerKey {
    const char* name;
    void (*merge)(ServerModel& ioModel, const Json& inValue);
    /// Only for what the model holds of the player.
    void (*clear)(ServerModel& ioModel);
    void (*list)(ServerModel& ioModel, const char* inName, FieldList& f);

    static std::span<const AnswerKey> All();
    /// nullptr for a member that the game doesn't know.
    static const AnswerKey* Find(std::string_view inName);
};
