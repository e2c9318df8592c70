#include "app/popups/web/PopupPolicyAgree.h"
#include "app/popups/web/PopupWebView.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "server/client/request/ApiSpec.h"
#include "ui/PopupAttribute.h"

POPUP(PopupPolicyAgree, .local_path = "Prefabs/UI/Popup/Common/PopupPolicyAgree");
POPUP(PopupPolicyAgree2, .local_path = "Prefabs/UI/Popup/Common/PopupPolicyAgree2");

namespace {
void OpenPage(std::string_view inName)
{
    PopupWebView::OpenPopup(ApiSpec::Instance().AddressOf(inName), true);
}
} // namespace

void PopupAgreement::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("ticks", _ticks)("_imgAgreeAll", _imgAgreeAll);
}

void PopupAgreement::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnAgree_All_BtnClicked", &PopupAgreement::OnAgree_All_BtnClicked);
}

void PopupAgreement::PrevOpen()
{
    MrvPopup::PrevOpen();
    SetAllTicks(false);
}

void PopupAgreement::FlipTick(size_t inIndex)
{
    StopAllRoutines();
    _ticks[inIndex]->SetActive(!_ticks[inIndex]->IsActiveSelf());
    _imgAgreeAll->SetActive(std::ranges::all_of(_ticks, [](auto& each) { return each->IsActiveSelf(); }));
}

void PopupAgreement::SetAllTicks(bool inIsOn)
{
    for (const auto& tick : _ticks)
        tick->SetActive(inIsOn);
    _imgAgreeAll->SetActive(inIsOn);
}

void PopupAgreement::OnAgree_All_BtnClicked()
{
    StopAllRoutines();
    SetAllTicks(true);
    StartRoutine(Co_Agree());
}

Routine PopupAgreement::Co_Agree()
{
    co_await Seconds{0.5f};
    _param = {{PARAM_KEY_CLICK_BUTTON, PARAM_KEY_CLICK_AGREE}};
    Close();
}

// ---- Terms and privacy

void PopupPolicyAgree::Methods(MethodList& m)
{
    PopupAgreement::Methods(m);
    m("OnAgree_1_BtnClicked", &PopupPolicyAgree::OnAgree_1_BtnClicked);
    m("OnAgree_2_BtnClicked", &PopupPolicyAgree::OnAgree_2_BtnClicked);
    m("OnDetail_1_BtnClicked", &PopupPolicyAgree::OnDetail_1_BtnClicked);
    m("OnDetail_2_BtnClicked", &PopupPolicyAgree::OnDetail_2_BtnClicked);
}

void PopupPolicyAgree::OnDetail_1_BtnClicked()
{
    OpenPage("terms");
}

void PopupPolicyAgree::OnDetail_2_BtnClicked()
{
    OpenPage("privacy");
}

// ---- Permissions

void PopupPolicyAgree2::Methods(MethodList& m)
{
    PopupAgreement::Methods(m);
    m("OnYesBtnClicked", &PopupPolicyAgree2::OnYesBtnClicked);
    m("OnDetailBtnClicked", &PopupPolicyAgree2::OnDetailBtnClicked);
}

void PopupPolicyAgree2::OnDetailBtnClicked()
{
    OpenPage("store_" + MrvBuildSettings::REFINED_DEPLOY_LEVEL());
}

Routine PopupPolicyAgree2::Co_Agree()
{
    static constexpr const char* STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
    MorvaneNativeExtension& device = MorvaneNativeExtension::Instance();
    const auto isGranted = [&] {
        return device.CheckPermission(STORAGE) == EPermissionGrantType::ALREADY_GRANTED;
    };
    if (!isGranted()) {
        // A tick may end this step before the device has answered.
        const Tracked asking;
        bool isAnswered = false;
        const auto answered = [&](int, const auto&) { isAnswered = true; };
        device.RequestPermission(STORAGE, {&asking, answered}, {&asking, answered});
        co_await Until([&] { return isAnswered; });
        if (!isGranted())
            co_return SetAllTicks(false);
    }
    co_await PopupAgreement::Co_Agree();
}
