/*
 * Matches each reply of the plugin to the callers entered under its action. `Take` parses the
 * text, removes those who wait for one reply and records the status; the two public methods then
 * call the handlers it returns, for success or for failure.
 */
#include "foundation/native/MorvaneResponseHandler.h"
#include "foundation/lifetimes/KeptInstance.h"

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
MorvaneResponseHandler::Reply MorvaneResponseHandler::Take(const std::string& inText, const char* inContent,
                                                           const char* inStatus)
{
    const Json text = Json::Parse(inText, "the native plugin's reply");
    const auto found = handlers.find(text["action"].Text());
    if (found == handlers.end())
        return {};
    const Json& content = text[inContent];
    // The handlers are copied here, before the next step removes the one-time ones from the map. A
    // reply without content gets status -1.
    const Reply reply{found->second, content.IsNothing() ? -1 : content[inStatus].Int(), content};
    std::erase_if(found->second, [](const ActionHandler& inHandler) { return inHandler.once; });
    // An empty list must go: the search above takes an entry in the map to mean that somebody
    // waits.
    if (found->second.empty())
        handlers.erase(found);
    lastestStatus = reply.status;
    lastestError = "";
    return reply;
}

void MorvaneResponseHandler::OnMorvaneResponseComplete(const std::string& inRAW)
{
    const Reply reply = Take(inRAW, "result", "status");
    for (const ActionHandler& handler : reply.served)
        handler.complete(reply.status, reply.content);
}

void MorvaneResponseHandler::OnMorvaneResponseError(const std::string& inError)
{
    const Reply reply = Take(inError, "error", "code");
    // With nobody served, the error of the last awaited reply stays. It is set before the
    // callbacks so that they can read it.
    if (!reply.served.empty())
        lastestError = reply.content["message"].Text();
    for (const ActionHandler& handler : reply.served)
        handler.error(reply.status, reply.content["message"].Text());
}
