#include "standin/store/TestStorePlugin.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/NativeMessages.h"
#include "engine/Template.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/native/NativeStore.h"
#include "server/client/request/ApiSpec.h"
#include "standin/store/TestStore.h"
#include <deque>

/// Pay, or cancel.
class StoreQuestion : public Component, public ButtonListener {
public:
    void Ask(const Json& inProduct)
    {
        TXT_product->SetText(ProjectExtensions::Locale(inProduct["title"].Text()));
        TXT_price->SetText(inProduct["price"].Text());
    }
    void OnButtonEvent(Ref<Button> inButton) override { pays = inButton == BTN_pay; }
    void Fields(FieldList& f) override
    {
        f("TXT_product", TXT_product)("TXT_price", TXT_price)("BTN_pay", BTN_pay);
    }

    std::optional<bool> pays;

private:
    Ref<Label> TXT_product, TXT_price;
    Ref<Button> BTN_pay;
};
COMPONENT(StoreQuestion);

/// Takes the game's messages to the store, in their order, and answers each.
class TestStoreLine : public Component {
public:
    void Send(Json inMessage)
    {
        _waiting.push_back(std::move(inMessage));
        if (!_run.IsRunning())
            _run = StartRoutine(Co_Run());
    }

private:
    static constexpr double PATIENCE = 15;

    Routine Co_Run()
    {
        for (; !_waiting.empty(); _waiting.pop_front()) {
            const Json& message = _waiting.front();
            Json answer;
            if (message["action"].Text() == "PURCHASE")
                co_await Co_Purchase(message, answer);
            else
                co_await Co_Post(message, answer);
            NativeMessages::Send(NativeStore::HANDLER,
                                 answer.Has("error") ? NativeStore::ON_ERROR : NativeStore::ON_COMPLETE,
                                 answer.Set("action", message["action"]).ToText());
        }
    }

    Routine Co_Purchase(Json inMessage, Json& outAnswer)
    {
        Json lookUp;
        lookUp.Set("action", "GET_PRODUCT_INFO").At("itemIds").Add(inMessage["itemId"]);
        co_await Co_Post(lookUp, outAnswer);
        if (outAnswer.Has("error"))
            co_return;
        // What the store doesn't know it refuses without a question.
        if (const Json product = outAnswer["result"]["productInfo"][0]; product.IsObject()) {
            const auto question =
                Template::Instantiate("Prefabs/StandIn/StoreQuestion")->GetComponent<StoreQuestion>();
            question->Ask(product);
            while (question && !question->pays)
                co_await NextFrame{};
            const bool pays = question && *question->pays;
            if (question)
                question->sceneObject().Destroy();
            if (!pays) {
                outAnswer = TestStore::Failure(inMessage, "USER_CANCELED", "The player has cancelled");
                co_return;
            }
        }
        co_await Co_Post(inMessage, outAnswer);
    }

    Routine Co_Post(Json inMessage, Json& outAnswer)
    {
        inMessage.Set("account", Device::UniqueId());
        const auto request = HttpRequest::Post(ApiSpec::Instance().ServerUrl() + "store", inMessage.ToText());
        for (const double end = Clock::Real() + PATIENCE; !request.IsDone() && Clock::Real() < end;)
            co_await NextFrame{};
        outAnswer = request.IsDone() && request.Error().empty()
                        ? Json::Parse(request.Body(), "the store's answer")
                        : Json();
        if (!outAnswer.IsObject())
            outAnswer = TestStore::Failure(inMessage, "SERVICE_UNAVAILABLE", "The store is out of reach");
    }

    std::deque<Json> _waiting;
    RoutineHandle _run;
};
COMPONENT(TestStoreLine);

void TestStorePlugin::Install()
{
    struct Plugin : NativeStore {
        void sendPaymentMessageToNative(const std::string& inMessage) override
        {
            KeptInstance<TestStoreLine>("TestStoreLine")
                .Send(Json::Parse(inMessage, "a message to the store"));
        }
    };
    NativeStore::createInstance = [](auto, auto) { return std::make_unique<Plugin>(); };
}
