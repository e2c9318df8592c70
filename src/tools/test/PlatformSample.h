#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;

/// The scene "PlatformSample": asks the device, the store and the messenger one thing at a time, and prints
/// what they answer.
class PlatformSample : public MRVBehaviour {
public:
    /// Buttons 0 to 9.
    void OnButtonEvent(int inIndex);
    void OnAppLaunch();
    void OnUnusedButton() {}
    void OnPayment_Get(const std::string& inProductId);
    void OnPayment_Buy(const std::string& inProductId);
    void RegistGcm();
    /// The first call only opens the way to the device.
    void RegistLocalPush();
    void LoginInit();
    void LoginKakao();
    void LogoutKakao();
    void ShowMessageBlockKakao();
    void PrintLog(std::string_view inText);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnButtonEvent", &PlatformSample::OnButtonEvent); }

protected:
    void OnStart() override;

private:
    Routine Co_InitMessenger();
    void RefreshStatus(bool inIsAllowed);

    Ref<Label> m_Log;
    std::string _productId, _mainActivity;
    bool _isPaymentInit = false, isInitNative = false;
};
