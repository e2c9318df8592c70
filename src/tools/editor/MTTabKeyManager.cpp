#include "tools/editor/MTTabKeyManager.h"
#include "base/Lists.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/board/MTCellController.h"

COMPONENT(MTTabTargets);

std::vector<Ref<InputField>> MTTabTargets::Targets() const
{
    return sceneObject().GetComponentsBelow<InputField>();
}

MTTabKeyManager& MTTabKeyManager::It()
{
    static MTTabKeyManager manager;
    return manager;
}

void MTTabKeyManager::SetTargets(Ref<MTTabTargets> inTargets, OnInputFieldChanged inOnChanged)
{
    if (!inTargets)
        return;
    SetTargets(inTargets->Targets());
    _onChanged = std::move(inOnChanged);
}

void MTTabKeyManager::ClearTargets()
{
    _tabTargets.clear();
    _lastFocusedField = nullptr;
}

std::optional<size_t> MTTabKeyManager::FocusedPlace() const
{
    for (size_t place = 0; place < _tabTargets.size(); ++place)
        if (_tabTargets[place]->HasFocus())
            return place;
    return std::nullopt;
}

void MTTabKeyManager::Detect()
{
    if (const auto place = FocusedPlace())
        _lastFocusedField = _tabTargets[*place];
}

void MTTabKeyManager::MoveFocus(int inStep)
{
    if (const auto place = FocusedPlace(); place && *place + inStep < _tabTargets.size())
        _tabTargets[*place + inStep]->Focus();
}

void MTTabKeyManager::SetTextOnCurrentFocusingField(int inIndex, bool isLeft, bool isRewrite)
{
    const Ref<InputField> field = _lastFocusedField;
    if (!field)
        return;
    std::string text = isLeft && isRewrite ? "" : field->GetText();
    std::vector<int> indice = MTText::NumbersIn(text);
    if (isLeft && !Lists::Has(indice, inIndex)) {
        MTText::Append(text, std::to_string(inIndex));
    } else if (!isLeft && Lists::Has(indice, inIndex)) {
        indice.erase(std::ranges::find(indice, inIndex));
        text = MTText::ListOf(indice);
    }
    field->SetText(text);
    field->Ended(text);
    ShowListIndice(MTText::NumbersIn(text));
    _onChanged(field);
}

void MTTabKeyManager::ShowListIndice(const std::vector<int>& inIndice)
{
    Editor::Cells().ShowSelectedCells(inIndice);
}
