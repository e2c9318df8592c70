#pragma once
#include "worldmap/banners/UIBannerBase.h"

class Animator;

/// The two columns of banners beside the world map: "Prefabs/WorldMap/Banner/UIBanner". The world map says
/// which come and go; one whose time has run out goes by itself.
class UIBanner : public MRVBehaviour {
public:
    /// Unless it is there.
    void AddBanner(EWorldBannerId inId);
    void AddBanner(Ref<UIBannerBase> inBanner);
    void RemoveBanner(EWorldBannerId inId);
    void RemoveBanner(Ref<UIBannerBase> inBanner);
    void RemoveBannerAll();
    /// None when it isn't there.
    Ref<UIBannerBase> Find(EWorldBannerId inId) const;
    /// A banner that finds no slot is switched off for good.
    void ArrangeBannerList();

    void Show();
    void Hide(bool inImmediately);
    /// Fingers count on the banners only while this is true. It is false as soon as they slide out.
    static bool IsShowing() { return isShowing; }
    /// The countdowns.
    void Play();
    void Stop();

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnShow() override { Play(); }
    void OnHide() override { Stop(); }

private:
    Routine Co_Update();

    std::vector<Ref<UIBannerBase>> bannerList;
    std::vector<Ref<SceneObject>> bannerPosList_Left, bannerPosList_Right;
    Ref<Animator> m_animation;
    static inline bool isShowing = false;
};
