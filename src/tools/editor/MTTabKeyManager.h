#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class InputField;
class MTTabTargets;

/// Moves the focus along the fields of the panel that was shown last, and writes cells into them.
class MTTabKeyManager {
public:
    using OnInputFieldChanged = Callback<Ref<InputField>>;
    static MTTabKeyManager& It();

    void SetTargets(Ref<MTTabTargets> inTargets, OnInputFieldChanged inOnChanged);
    void SetTargets(std::vector<Ref<InputField>> inFields) { _tabTargets = std::move(inFields); }
    void ClearTargets();

    /// Remembers the field with the focus, in every frame: a click on the board takes the focus away before
    /// the cell is written into that field.
    void Detect();
    void Tab(bool isPrev) { isPrev ? FocusPrevInputField() : FocusNextInputField(); }
    void FocusNextInputField() { MoveFocus(1); }
    void FocusPrevInputField() { MoveFocus(-1); }

    /// The left button adds the cell to the field's list or rewrites it, the right one takes the cell out.
    void SetTextOnCurrentFocusingField(int inIndex, bool isLeft, bool isRewrite);
    static void ShowListIndice(const std::vector<int>& inIndice);

private:
    std::optional<size_t> FocusedPlace() const;
    void MoveFocus(int inStep);

    std::vector<Ref<InputField>> _tabTargets;
    Ref<InputField> _lastFocusedField;
    OnInputFieldChanged _onChanged;
};

/// Hands the fields below it to the Tab key, from the top, for as long as it is shown.
class MTTabTargets : public MRVBehaviour {
public:
    std::vector<Ref<InputField>> Targets() const;
    /// A click on the board has written a field.
    MTTabKeyManager::OnInputFieldChanged OnChanged;

protected:
    void OnShow() override { MTTabKeyManager::It().SetTargets(this, OnChanged); }
    void OnHide() override { MTTabKeyManager::It().ClearTargets(); }
};
