#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;

/// A question with the answers yes and no.
class MTPopupTwoButton : public MRVBehaviour {
public:
    void Init(std::string_view inTitle, Callback<bool> inCallback);
    /// 0 is yes.
    void OnButtonClicked(int inType) { _callback(inType == 0); }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    Ref<Label> _txtTitle;
    Callback<bool> _callback;
};

/// Asks the editor's questions, one at a time: who is replaced by another never gets an answer.
class MTPopupLayer : public MRVBehaviour {
public:
    void OpenTwoButtonPopup(std::string_view inTitle, Callback<bool> inCallback);
    void Clear() { _popupTwoButton->sceneObject().SetActive(false); }
    bool IsOpen() const { return _popupTwoButton->sceneObject().IsActiveSelf(); }

    void Fields(FieldList& f) override;

private:
    Ref<MTPopupTwoButton> _popupTwoButton;
};
