/*
 * Copies an object tree in two passes. CopyTree first builds all objects and components and notes
 * which copy belongs to which original; only then does it copy the field values and turn
 * references into the original towards their twins, since a field may refer to an object that is
 * built later. The result is inactive and has run no hooks; these come with the Refresh after it
 * is attached, when the fields are complete.
 */
#include "engine/SceneObject.h"

SceneObject& SceneObject::Copy(Ref<SceneObject> inParent, EKeep inKeep) const
{
    auto copy = CopyTree();
    if (inKeep == EKeep::WORLD) {
        // It first lies in the world by itself; the change of parents then keeps that place.
        SceneObject& placed = Place(std::move(copy), nullptr);
        // Without a parent this returns at once, as Place has already put the copy below the
        // active root. The copy's first hooks have run in Place, before this move.
        placed.SetParent(inParent, EKeep::WORLD);
        return placed;
    }
    return Place(std::move(copy), inParent);
}

namespace {
/// Which object and component of a copy stands for which one of the original.
class Twins {
public:
    void Add(Tracked* inOriginal, Tracked* inCopy) { _pairs.emplace_back(inOriginal, inCopy); }
    void Sort() { std::sort(_pairs.begin(), _pairs.end()); }
    // A binary search, so Sort must have run after the last Add. Null and objects outside the
    // copied tree have no pair and give null, and Redirect then leaves the reference as it is.
    Tracked* Of(Tracked* inOriginal) const
    {
        const auto found =
            std::lower_bound(_pairs.begin(), _pairs.end(), std::pair(inOriginal, (Tracked*)nullptr));
        return found != _pairs.end() && found->first == inOriginal ? found->second : nullptr;
    }

    /// Lets the references in a field that point into the original point into the copy.
    void Redirect(const FieldType& inType, void* inField) const
    {
        if (inType.refer) {
            if (Tracked* twin = Of(inType.referred(inField)))
                inType.refer(inField, twin);
        } else if (inType.element &&
                   (inType.element->refer || inType.element->element || inType.element->fields)) {
            // Reached only when the elements can hold references, directly or further inside; a
            // list of plain numbers is not walked.
            for (size_t i = 0; i < inType.count(inField); ++i)
                Redirect(*inType.element, inType.at(inField, i));
        } else if (inType.fields) {
            EachField list(
                [this](const char*, const FieldType& inInner, void* inPlace) { Redirect(inInner, inPlace); });
            inType.fields(inField, list);
        }
    }

private:
    std::vector<std::pair<Tracked*, Tracked*>> _pairs;
};

void CopyFields(Component& inOriginal, Component& inCopy, const Twins& inTwins)
{
    // Holds the addresses of the original's fields, not their values. The nth address serves the
    // nth field of the copy, which relies on both components having the same type and listing
    // their fields in the same order.
    std::vector<const void*> values;
    ForEachField(inOriginal,
                 [&](const char*, const FieldType&, void* inField) { values.push_back(inField); });
    size_t next = 0;
    ForEachField(inCopy, [&](const char*, const FieldType& inType, void* inField) {
        inType.copy(inField, values[next++]);
        // After the copy, because the field holds the original's reference until then.
        inTwins.Redirect(inType, inField);
    });
}
} // namespace

std::unique_ptr<SceneObject> SceneObject::CopyTree() const
{
    Twins twins;
    std::vector<std::pair<Component*, Component*>> components;
    // A lambda can't name itself, so it is passed to itself as inAgain to walk down the children.
    const auto copyObject = [&](const auto& inAgain,
                                const SceneObject& inOriginal) -> std::unique_ptr<SceneObject> {
        std::unique_ptr<SceneObject> copy(new SceneObject(inOriginal._name, inOriginal._transform->AsRect()));
        copy->_tag = inOriginal._tag;
        copy->_isActiveSelf = inOriginal._isActiveSelf;
        copy->_transform->TakeValues(*inOriginal._transform);
        twins.Add(const_cast<SceneObject*>(&inOriginal), copy.get());
        twins.Add(inOriginal._transform.get(), copy->_transform.get());
        for (const auto& original : inOriginal._components) {
            if (original->_isLeaving)
                continue;
            // The copy has no active state yet, so this runs no hooks on components whose fields
            // are still unset.
            Component& component = copy->AddComponent(*original->_type);
            component._isEnabled = original->_isEnabled;
            twins.Add(original.get(), &component);
            components.emplace_back(original.get(), &component);
        }
        for (const auto& child : inOriginal._children)
            copy->Attach(inAgain(inAgain, *child));
        return copy;
    };
    auto copy = copyObject(copyObject, *this);
    twins.Sort();
    for (const auto& [original, twin] : components)
        CopyFields(*original, *twin, twins);
    return copy;
}
