#pragma once

/// Gives the guest an account at the messenger, from wherever he asks for it: the spinner, the questions and
/// the way to the title are all here. He keeps his progress. If the account has a player already, he may
/// switch to that one.
namespace AccountConnection {
void TryKakaoConnect();
}
