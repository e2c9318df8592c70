#include "foundation/MorvaneResponseHandler.h"
#include "foundation/KeptInstance.h"

COMPONENT(MorvaneResponseHandler);

MorvaneResponseHandler& MorvaneResponseHandler::Instance()
{
    return KeptInstance<MorvaneResponseHandler>("MorvaneResponseHandler");
}

void MorvaneResponseHandler::AddHandler(MrvNativeAction inAction, CompleteDelegate inOnComplete,
                                        ErrorDelegate inOnError, bool inOnce)
{
    handlers[NameOf(inAction)].push_back({std::move(inOnComplete), std::move(inOnError), inOnce});
}

// Those who wait for one reply leave before any of them is called: a request made in a callback waits for a
// reply of its own.
MorvaneResponseHandler::HandlerList MorvaneResponseHandler::Take(const std::string& inAction)
{
    const auto found = handlers.find(inAction);
    if (found == handlers.end())
        return {};
    const HandlerList served = found->second;
    std::erase_if(found->second, [](const ActionHandler& inHandler) { return inHandler.once; });
    if (found->second.empty())
        handlers.erase(found);
    return served;
}

void MorvaneResponseHandler::OnMorvaneResponseComplete(const std::string& inRAW)
{
    const Json reply = Json::Parse(inRAW, "the native plugin's reply");
    const HandlerList served = Take(reply["action"].Text());
    if (served.empty())
        return;
    const Json& result = reply["result"];
    const int status = result.IsNothing() ? -1 : result["status"].Int();
    lastestStatus = status;
    lastestError = "";
    for (const ActionHandler& handler : served)
        handler.complete(status, result);
}

void MorvaneResponseHandler::OnMorvaneResponseError(const std::string& inError)
{
    const Json reply = Json::Parse(inError, "the native plugin's reply");
    const HandlerList served = Take(reply["action"].Text());
    if (served.empty())
        return;
    const Json& error = reply["error"];
    const int status = error.IsNothing() ? -1 : error["code"].Int();
    const std::string& message = error["message"].Text();
    lastestStatus = status;
    lastestError = message;
    for (const ActionHandler& handler : served)
        handler.error(status, message);
}
