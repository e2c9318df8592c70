#include "engine/NativeMessages.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include <mutex>

namespace {
struct Message {
    std::string object, method, text;
};
std::mutex MUTEX;
std::vector<Message> WAITING;

void Deliver(const Message& inMessage)
{
    const auto object = Scenes::FindObject(inMessage.object);
    if (!object)
        return;
    for (const auto& component : object->Components())
        if (const auto method = component->Method(inMessage.method))
            return FrameLoop::Guard([&] { method(inMessage.text); });
}

void DeliverAll()
{
    std::vector<Message> messages;
    {
        std::lock_guard lock(MUTEX);
        std::swap(messages, WAITING);
    }
    for (const Message& message : messages)
        Deliver(message);
}
} // namespace

void NativeMessages::Send(std::string inObject, std::string inMethod, std::string inText)
{
    std::lock_guard lock(MUTEX);
    WAITING.push_back({std::move(inObject), std::move(inMethod), std::move(inText)});
}

static const bool IS_HEARD = [] {
    FrameLoop::Phase(FrameLoop::INPUT).Add(Callback<>::Free(DeliverAll));
    return true;
}();
