#include "../Scrolling.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/GameServices.h"
#include "server/client/model/ServerModel.h"
#include "social/friends/FriendTableView.h"
#include "social/friends/KakaoFriendController.h"
#include "social/hearts/PopupHeartBox.h"
#include "ui/PopupManager.h"
#include <benchmark/benchmark.h>

namespace {
/// A player with 1,000 friends, of whom every third has just had a heart.
class Crowd {
public:
    Crowd()
    {
        Clock::FixDelta(1 / 60.0f);
        Screen::Open({.window = Screen::Options::NONE});
        _camera.AddComponent<Camera>();
        SNS::SetPlatform(SNS::EPlatform::STANDALONE);
        SNS::Instance->LoginAsGuest();
        SNS::AnswerServices();
        Services.SystemValue = [](auto) { return "60"; };
        Json profiles;
        ServerModel& model = ServerModel::Instance();
        for (int64_t number = 0; number < 1000; ++number) {
            const std::string id = std::to_string(1'000'000'000'000'000 + number);
            Json profile = Json().Set("serviceUserId", id).Set("userId", id).Set("uuid", id);
            profile.Set("nickname", Text::Format("Cub {0}", number * 7919 % 1000))
                .Set("isAllowedMessage", true);
            profiles.Add(profile.Set("thumbnailImageUrl", number % 2 ? "Sprites/Portraits/owl" : ""));
            ServerDatas::Friend& who = model.friend_set[id];
            who.user_id = id;
            if (number % 3 == 0)
                who.SetSendHeartTime();
        }
        KakaoFriendController::Instance().ImportFromJSON(Json().Set("registeredFriends", profiles));
        model.OnUpdateFriendSet();
    }
    ~Crowd()
    {
        PopupManager::Instance().Clear();
        _camera.DestroyNow();
        ServerModel::Instance().Clear();
        SNS::Instance = nullptr;
        Services = _services;
    }

    /// With its friends by name, the slower order, and its first frame.
    static PopupHeartBox& OpenBox()
    {
        PopupManager& popups = PopupManager::Instance();
        popups.Show<PopupHeartBox>({}, {}, {{"type", PopupHeartBox::TabMenu::HeartSend}});
        // The first time its template takes frames.
        while (!popups.GetPopup<PopupHeartBox>())
            FrameLoop::Step();
        PopupHeartBox& box = *popups.GetPopup<PopupHeartBox>();
        box.ShowTab(PopupHeartBox::TabMenu::HeartSend);
        box.SortingHeartFriend(PopupHeartBox::ESortingType::namely);
        FrameLoop::Step();
        return box;
    }

private:
    const GameServices _services = Services;
    SceneObject& _camera = SceneObject::Create("Camera");
};

void HeartBoxOpens(benchmark::State& state)
{
    const Crowd crowd;
    for (auto _ : state) {
        Crowd::OpenBox();
        PopupManager::Instance().Clear();
        FrameLoop::Step();
    }
}
BENCHMARK(HeartBoxOpens)->Unit(benchmark::kMillisecond);

void HeartBoxScrolls(benchmark::State& state)
{
    const Crowd crowd;
    const auto list = Crowd::OpenBox().sceneObject().GetComponentBelow<SendHeartTableView>();
    RectTransform& content = list->GetComponent<ScrollView>()->Content();
    MeasureScrolling(state, content, 27'000);
}
BENCHMARK(HeartBoxScrolls)->Unit(benchmark::kMicrosecond);
} // namespace
