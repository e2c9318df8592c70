#include "ui/PopupAttribute.h"

namespace {
using Declaration = std::pair<const ComponentType*, PopupAttribute>;
std::vector<Declaration>& Declarations()
{
    static auto& declarations = *new std::vector<Declaration>;
    return declarations;
}
} // namespace

bool PopupAttribute::Declare(const ComponentType& inPopupType, const PopupAttribute& inAttribute)
{
    Declarations().emplace_back(&inPopupType, inAttribute);
    return true;
}

const PopupAttribute* PopupAttribute::Of(const ComponentType& inPopupType)
{
    for (const auto& [type, attribute] : Declarations())
        if (type == &inPopupType)
            return &attribute;
    const auto popup = inPopupType.Make();
    for (const auto& [type, attribute] : Declarations())
        if (type->IsTypeOf(*popup))
            return &attribute;
    return nullptr;
}

bool PopupAttribute::IsQuestion(const ComponentType& inPopupType)
{
    const auto* attribute = Of(inPopupType);
    return attribute && attribute->question;
}
