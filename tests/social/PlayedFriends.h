#pragma once
#include "app/PlayedTitle.h"
#include "app/popups/small/IndicatorUI.h"
#include "social/friends/FriendCell.h"
#include "social/hearts/PopupHeartBox.h"
#include "social/mailbox/MessageBoxCell.h"
#include <regex>

/// A player in his town, with his heart box under a finger.
class PlayedFriends : public PlayedTitle {
protected:
    template <class T> static Ref<T> Popup() { return PopupManager::Instance().GetPopup<T>(); }
    /// Whether the last toast is that one. What is in its gaps matches these.
    static bool HasToast(std::string_view inKey, const char* inFriend = "Bot \\w+",
                         const char* inCount = "\\d+")
    {
        const std::string text = Text::Replace(ProjectExtensions::Locale(inKey), "[user_name]", inFriend);
        return std::regex_match(IndicatorUI::Instance().GetText(),
                                std::regex(Text::Replace(text, "[user_count]", inCount)));
    }

    /// Until the spinner has gone, and popups stand. A call that has failed is tried again, or given up.
    void Settle()
    {
        for (int calm = 0; calm < 30; ++calm) {
            if (Services.IsLoading())
                calm = 0;
            if (Services.IsLoading() && HasDialog()) {
                FrameLoop::Steps(30);
                Popup<PopupSimple>()
                    ->sceneObject()
                    .FindAnywhere(retries ? "BTN_yes" : "BTN_no")
                    ->GetComponent<Button>()
                    ->Click();
            }
            ASSERT_LT(++_frames, 200'000) << "The spinner stays.";
            FrameLoop::Step();
        }
    }
    /// On the element of that name within the top popup, or within something else.
    void Touch(std::string_view inName, Ref<SceneObject> inWithin = nullptr)
    {
        const auto within = inWithin ? inWithin : Ref(PopupManager::Instance().topPopup()->sceneObject());
        const auto target = within->FindAnywhere(inName);
        ASSERT_TRUE(target) << inName;
        const Rect place = target->GetComponentAbove<Canvas>()->PixelsOf(target->rectTransform());
        Input::Press({place.x + place.width / 2, place.y + place.height / 2});
        FrameLoop::Steps(3);
        Input::Release();
        Settle();
    }
    void OpenBox()
    {
        Touch("BTN_mail", Scenes::FindObject("BTN_mail"));
        ASSERT_TRUE(Popup<PopupHeartBox>());
    }
    /// The cell at that place of the list that is seen.
    template <class Cell> static Ref<SceneObject> CellAt(int inIndex)
    {
        for (const auto& cell : PopupManager::Instance().topPopup()->sceneObject().GetComponentsBelow<Cell>())
            if (cell->IsActiveAndEnabled() && cell->cellIndex == inIndex)
                return cell->sceneObject();
        ADD_FAILURE() << "There is no cell " << inIndex;
        return PopupManager::Instance().topPopup()->sceneObject();
    }
    void TouchRow(int inIndex) { Touch("BTN_confirm", CellAt<MessageBoxCell>(inIndex)); }
    void TickFirst(int inCount)
    {
        for (int index = 0; index < inCount; ++index)
            Touch("BTN_base_normal", CellAt<FriendCell>(index));
    }
    /// Presses the button that sends, and says yes.
    void SendBy(std::string_view inButton)
    {
        Touch(inButton);
        Touch("BTN_confirm");
    }
    /// Fetches the mail again, from another tab.
    void ShowMail()
    {
        Popup<PopupHeartBox>()->ShowTab(PopupHeartBox::TabMenu::Message);
        Settle();
    }
    int Count(EMessageType inType) const
    {
        return int(std::ranges::count(model.message_set, int(inType),
                                      [](auto& inEach) { return inEach.second.m_type; }));
    }
    void SetHearts(int inCount)
    {
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            Json attr = inCall.player.Read("user_attr");
            inCall.player.Write(attr.Set("heart", inCount).Set("heart_last_changed", inCall.now),
                                "user_attr");
        });
        Services.ShowLoading(true);
        Server::message_list(false, 0).Send(Callback<bool>::Free([](bool) { Services.ShowLoading(false); }));
        Settle();
    }

    bool retries = true;

private:
    int _frames = 0;
};
