#include "tools/editor/MTField.h"
#include "base/Log.h"
#include "engine/Scenes.h"
#include "foundation/helpers/StringHelper.h"
#include "tools/editor/MTLogManager.h"

COMPONENT(MTField);

void MTField::Fields(FieldList& f)
{
    f("caption", _caption)("hint", _hint)("changes", _changes)("ends", _ends);
}

void MTField::OnCreate()
{
    sceneObject().FindAnywhere("caption")->GetComponent<Label>()->SetText(_caption);
    sceneObject().FindAnywhere("placeholder")->GetComponent<Label>()->SetText(_hint);
    InputField& field = *GetComponent<InputField>();
    field.Changed.Add(this, [this](const std::string&) {
        _isChanged = true;
        Call(_changes);
    });
    field.Ended.Add(this, [this](const std::string&) {
        if (std::exchange(_isChanged, false))
            Call(_ends);
    });
}

void MTField::Call(std::string_view inMethod) const
{
    if (inMethod.empty())
        return;
    for (Ref<SceneObject> object = &sceneObject(); object; object = object->Parent())
        for (const auto& component : object->Components())
            if (const auto method = component->Method(inMethod))
                return method(std::string_view(Name()));
    Log::Error(Text::Format("{0} calls '{1}', a method that nobody above it has", Name(), inMethod));
}

Ref<InputField> MTField::Focused()
{
    for (const auto& field : Scenes::FindComponents<InputField>())
        if (field->HasFocus())
            return field;
    return nullptr;
}

void MTField::EndEditing()
{
    if (const auto field = Focused())
        field->EndEditing();
}

// ---- Their texts

int MTText::CheckNumberValueValid(std::string_view inText)
{
    const auto number = Text::ToInt(inText);
    if (!number && !inText.empty())
        MTLogManager::It().LogError("Count value is wrong");
    return number.value_or(-1);
}

std::vector<int> MTText::NumbersIn(std::string_view inText)
{
    std::vector<int> numbers;
    for (const std::string& item : Text::Split(inText, ','))
        if (const auto number = Text::ToInt(item))
            numbers.push_back(*number);
    return numbers;
}

std::string MTText::ListOf(const std::vector<int>& inNumbers)
{
    return StringHelper::ListToString(inNumbers, ",");
}

std::vector<std::string> MTText::ItemsOf(std::string_view inText)
{
    std::vector<std::string> items = Text::Split(inText, ',');
    if (!items.empty() && items.back().empty())
        items.pop_back();
    return items;
}

void MTText::Append(std::string& ioList, std::string_view inItem)
{
    ioList.append(ioList.empty() ? "" : ",").append(inItem);
}
