#pragma once

/// Tells the maker's other games how far the player has come in this one. Not built yet: nobody is told.
namespace CrossPromoReceiver {
inline void OnStageEnd(int /*inPlayStage*/, int /*inPlayCount*/) {}
} // namespace CrossPromoReceiver
