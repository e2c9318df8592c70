#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/data/rows/Events.h"

class Figure;

enum EWorldBannerId {
    BANNER_ID_CASH_TREE = 1,
    BANNER_ID_SPECIAL_OFFER,
    BANNER_ID_ROULETTE,
    BANNER_ID_COLLECT_WAFFLE
};
enum class EWorldMapBannerPos { left, right };

/// One banner beside the world map. The table "worldmap_banner" says where it stands.
class UIBannerBase : public MRVBehaviour {
public:
    /// A new one, out of its template.
    static Ref<UIBannerBase> GetUIBanner(EWorldBannerId inId);

    /// It joins the column.
    virtual void StartBanner() {}
    /// Notes the table's name for its figure; the figure stays that of the template.
    virtual void SetSpine(Figure& inFigure, std::string_view inSkinName);
    /// Once a second.
    virtual void UpdateBannerInfo() {}
    /// True takes it out of the column.
    virtual bool IsBannerDisable() const { return false; }
    virtual void OnClickButton() = 0;

    /// A banner without a row has no id, and comes last.
    bool HasId(EWorldBannerId inId) const { return staticData && BannerId == inId; }
    int GetOrder() const { return staticData ? staticData->order : 999; }
    EWorldMapBannerPos GetPosition() const { return pos; }

    void Fields(FieldList& f) override { f("BannerId", BannerId); }
    void Methods(MethodList& m) override { m("OnClickButton", &UIBannerBase::OnClickButton); }

    EWorldBannerId BannerId{};

protected:
    void OnCreate() override;

private:
    std::optional<ServerStatics::WorldmapBanner> staticData;
    EWorldMapBannerPos pos = EWorldMapBannerPos::left;
    std::string _resourceName;
};
