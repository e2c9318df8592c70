#pragma once

/// What the rest of the game asks of the mailbox.
namespace MessageBoxManager {
/// Raises POST_STAT when there is unread mail. The heart box takes the mark away.
void UpdateMessageNewIcon();
/// Fetches the messages behind the spinner, and leaves them unread.
void RequestMessage();
/// Opens nothing: the mailbox is a tab of `PopupHeartBox`.
inline void OpenPopup() {}
} // namespace MessageBoxManager
