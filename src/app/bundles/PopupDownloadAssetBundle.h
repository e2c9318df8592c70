#pragma once
#include "foundation/lifetimes/WaitForSignal.h"
#include "ui/MrvPopup.h"

class GaugeBar;
class Label;

/// Fetches the bundles that the device lacks, one after the other, and closes when all are there. A download
/// that fails leads back to the title, whose next pass fetches what is still missing.
class PopupDownloadAssetBundle : public MrvPopup {
public:
    static bool HasToDownloadAssetBundles() { return !MissingBundles().empty(); }

    /// Closes nothing: the start can't go on without the bundles.
    void OnAndroidBackbutton() override {}
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override { StartRoutine(Co_Download()); }

private:
    static std::vector<std::string> MissingBundles();
    Routine Co_Download();
    void OnProgress(uint64_t inBytes, float inPart);
    void OnDownloaded(bool inIsThere);

    Ref<GaugeBar> _gauge;
    std::vector<Ref<Label>> _texts;
    Ref<Canvas> _ball;

    std::vector<std::string> _paths;
    size_t _finished = 0;
    /// The size of the present bundle, reckoned from the first bytes that came.
    std::optional<double> _megabytes;
    WaitForSignal _isThere;
};
