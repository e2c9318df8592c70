#pragma once
/// Not built yet.
struct UIBannerCashTree {
    struct MessageUpdateStatus {};
};
