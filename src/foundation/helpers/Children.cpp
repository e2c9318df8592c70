#include "foundation/helpers/Children.h"

std::vector<std::string> ExtensionMethod::GetChildNames(const Component& inComponent, std::string_view inName,
                                                        bool inIsOmmitPrefix)
{
    std::vector<std::string> names;
    inComponent.sceneObject().ForEachBelow([&](const SceneObject& inObject) {
        if (inObject.Name().find(inName) == std::string::npos)
            return;
        std::string name = inIsOmmitPrefix ? Text::Replace(inObject.Name(), inName, "") : inObject.Name();
        if (std::find(names.begin(), names.end(), name) == names.end())
            names.push_back(std::move(name));
    });
    return names;
}

Ref<SceneObject> ExtensionMethod::GetChildWith(const Component& inComponent, std::string_view inName)
{
    Ref<SceneObject> found;
    inComponent.sceneObject().ForEachBelow([&](const SceneObject& inObject) {
        if (!found && inObject.Name() == inName)
            found = const_cast<SceneObject*>(&inObject);
    });
    return found;
}
