/*
 * Keeps the register that finds component classes by name, and hands a component's routine calls
 * to RoutineRun.
 */
#include "engine/Component.h"
#include "engine/RoutineRun.h"
#include "engine/SceneObject.h"

static std::unordered_map<std::string_view, const ComponentType*>& KnownTypes()
{
    // Made at first use, because COMPONENT lines register classes during static initialisation,
    // whose order across source files is not fixed.
    static std::unordered_map<std::string_view, const ComponentType*> types;
    return types;
}

void ComponentType::MakeKnown() const
{
    // The key is a view of _name, so the type must outlive the register's use.
    KnownTypes()[_name] = this;
}

const ComponentType* ComponentType::Find(std::string_view inName)
{
    const auto found = KnownTypes().find(inName);
    return found == KnownTypes().end() ? nullptr : found->second;
}

const std::string& Component::Name() const
{
    return _object->Name();
}

RoutineHandle Component::StartRoutine(Routine inRoutine, std::string_view inName)
{
    return RoutineRun::Start(*this, std::move(inRoutine), inName);
}

void Component::StopRoutine(std::string_view inName)
{
    RoutineRun::Stop(*this, inName);
}
void Component::StopAllRoutines()
{
    RoutineRun::StopAll(*this);
}
