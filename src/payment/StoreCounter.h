#pragma once
#include "base/Callback.h"

class UrlImage;
namespace ServerStatics {
struct Payment;
}

/// What all screens do alike that sell for real money.
namespace StoreCounter {
constexpr const char* WON = "₩";

/// Behind the busy spinner. The player is told of a failure.
void Buy(const ServerStatics::Payment& inRow, Callback<bool> inOnDone);
void TellFailure();
/// The page on how to get one's money back.
void ShowWithdrawalRight(bool inIsTopLayer);
/// Shows a picture of the server's once it is there, and nothing meanwhile.
void ShowPicture(UrlImage& ioPlace, const std::string& inUrl, Callback<> inOnMissing = {});
} // namespace StoreCounter
