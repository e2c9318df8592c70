#pragma once
#include "ui/MrvPopup.h"

/// Asks a player who has come far enough to rate the game: a few times, with days between, and never again
/// once he has said yes. The count lies at the server; without all four of its settings nobody is asked.
namespace AppReview {
/// Calls back when the question is over; at once when none is due.
void ShowPopupReview(Callback<> callback);
bool CheckAvailable();
/// How often he has been asked.
int GetCurrentCount();
void SendToServer(Callback<bool> callback, int count);
void SendToServerWithEnd(Callback<bool> callback);
void OpenMarket();
} // namespace AppReview

class PopupAppReview : public MrvPopup {
public:
    void OnYes();
    void OnLater() { Close(); }
    void Methods(MethodList& m) override;
};
