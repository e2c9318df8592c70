#pragma once
#include "engine/Component.h"
enum class EWorldBannerId {
    BANNER_ID_CASH_TREE = 1,
    BANNER_ID_SPECIAL_OFFER,
    BANNER_ID_ROULETTE,
    BANNER_ID_COLLECT_WAFFLE
};
/// Not built yet.
class UIBanner : public Component {
public:
    void AddBanner(EWorldBannerId) {}
    void RemoveBanner(EWorldBannerId) {}
    void Show() {}
    void Hide(bool) {}
};
