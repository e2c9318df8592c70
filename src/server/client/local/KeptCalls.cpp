/*
 * Keeps calls of one kind as a single text in the player's file, their forms joined by spaces. All
 * splits that text into calls again, and Keep and Forget read it through All, change the list and
 * write it back whole. Calls that may not be repeated are therefore dropped from the file at the
 * next write.
 */
#include "server/client/local/KeptCalls.h"
#include "foundation/GameServices.h"
#include "server/client/local/LocalDataManager.h"

namespace {
/// Sending a guest's call again would lead the player to the title once he has an account.
bool CanBeRepeated(const std::string& inForm)
{
    // A form that cannot be read is not repeated.
    const auto parameters = ServerWire::ReadRequest(inForm);
    const auto wasGuest = [](auto& inEach) { return inEach.second == ServerWire::GUEST_DEVICE_ID; };
    return parameters && (Services.IsGuest().value_or(true) || std::ranges::none_of(*parameters, wasGuest));
}
} // namespace

std::vector<ServerCall> KeptCalls::All() const
{
    const LocalDataManager& file = LocalDataManager::Instance();
    std::vector<ServerCall> calls;
    // A developer who tries out a stage has no player's file.
    if (!file.GetUserId().empty())
        for (const std::string& form : Text::Split(file.GetUserData<std::string>(_name), ' '))
            if (CanBeRepeated(form))
                calls.emplace_back(_api, form);
    return calls;
}

void KeptCalls::Keep(const ServerCall& inCall) const
{
    auto calls = All();
    // A call with the same form is kept once and holds its place in the order.
    if (std::ranges::none_of(calls, [&](auto& inEach) { return inEach.Form() == inCall.Form(); }))
        calls.push_back(inCall);
    Write(calls);
}

void KeptCalls::Forget(const ServerCall& inCall) const
{
    auto calls = All();
    if (std::erase_if(calls, [&](auto& inEach) { return inEach.Form() == inCall.Form(); }))
        Write(calls);
}

void KeptCalls::Write(const std::vector<ServerCall>& inCalls) const
{
    std::string forms;
    // The space is where All splits, so a form may not contain one.
    for (const ServerCall& call : inCalls)
        forms += (forms.empty() ? "" : " ") + call.Form();
    // Saved at once, so that the call outlasts a sudden end of the game.
    if (LocalDataManager& file = LocalDataManager::Instance(); !file.GetUserId().empty())
        file.SetUserData(_name, forms, true);
}
