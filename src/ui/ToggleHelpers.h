#pragma once
#include "engine/SceneObject.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"

/// A button that switches something on and off: it shows one of two icons and one of two texts.
struct ToggleButtonStateHandler {
    Ref<SceneObject> iconEnabled, iconDisabled;
    Ref<Label> buttonText;
    std::string txtEnabled, txtDisabled;
    bool isEnabled = false;

    void SetEnable(bool isEnable)
    {
        isEnabled = isEnable;
        iconEnabled->SetActive(isEnable);
        iconDisabled->SetActive(!isEnable);
        buttonText->SetText(isEnable ? txtEnabled : txtDisabled);
    }
    void ChangeToggleStatus() { SetEnable(!isEnabled); }
};

/// One of several toggles: tells its number when it is switched on.
class ToggleIndexHelper : public Component {
public:
    void AddListener(int inIndex, Callback<int> inCallback)
    {
        _index = inIndex;
        _onClick.Add(std::move(inCallback));
    }
    void RemoveListener(const Callback<int>& inCallback) { _onClick.Remove(inCallback); }

protected:
    void OnCreate() override { GetComponent<Toggle>()->Changed.Add(this, &ToggleIndexHelper::OnClick); }

private:
    void OnClick(bool inIsOn)
    {
        if (inIsOn)
            _onClick(_index);
    }

    Event<int> _onClick;
    int _index = 0;
};
