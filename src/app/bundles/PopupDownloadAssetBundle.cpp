#include "app/bundles/PopupDownloadAssetBundle.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "base/Lists.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "ui/GaugeBar.h"
#include "ui/PopupAttribute.h"

using ProjectExtensions::Locale;

POPUP(PopupDownloadAssetBundle, .local_path = "Prefabs/UI/Popup/Title/PopupDownloadAssetBundle");

void PopupDownloadAssetBundle::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_gauge", _gauge)("_texts", _texts)("_ball", _ball);
}

std::vector<std::string> PopupDownloadAssetBundle::MissingBundles()
{
    std::vector<std::string> paths;
    for (const auto* row : AssetbundleUrlExtension::GetList(Statics::Instance().assetbundle_url))
        if (!WorldMapAssetBundleManager::HasAssetBundle(row->path))
            Lists::AddOnce(paths, row->path);
    return paths;
}

void PopupDownloadAssetBundle::PrevOpen()
{
    _ball->SetSortingLayer(sortingLayerName());
    _ball->SetSortingOrder(sortingOrder() + 1);
    _gauge->SetGauge(0);
    for (const auto& text : _texts)
        text->sceneObject().SetActive(false);
}

Routine PopupDownloadAssetBundle::Co_Download()
{
    for (const auto& text : _texts)
        text->sceneObject().SetActive(true);
    _paths = MissingBundles();
    for (_finished = 0; _finished < _paths.size(); ++_finished) {
        _megabytes.reset();
        _gauge->SetGauge(0);
        WorldMapAssetBundleManager::Instance()->Download({this, &PopupDownloadAssetBundle::OnDownloaded},
                                                         {this, &PopupDownloadAssetBundle::OnProgress},
                                                         _paths[_finished]);
        co_await _isThere.Wait();
    }
    Exit();
}

void PopupDownloadAssetBundle::OnProgress(uint64_t inBytes, float inPart)
{
    constexpr float MEGABYTES = 0.000001f;
    if (inPart <= 0)
        return;
    if (!_megabytes)
        _megabytes = float(inBytes) / inPart * MEGABYTES;
    const std::string line =
        Text::Format("{0}({1:N2} / {2:N2}MB) ({3} / {4})", Locale("ASSETBUNDLE_DOWNLOADING"),
                     float(inBytes) * MEGABYTES, *_megabytes, _finished + 1, _paths.size());
    _gauge->SetGauge(inPart);
    for (const auto& text : _texts)
        text->SetText(line);
}

void PopupDownloadAssetBundle::OnDownloaded(bool inIsThere)
{
    if (inIsThere)
        return _isThere.Signal();
    SimplePopup::Alert(Text::Format("[{0}]{1}", _paths[_finished], Locale("ASSETBUNDLE_DOWNLOAD_IS_FAILED")),
                       Callback<>::Free([] { AppManager::GoToTitle(false); }));
}
