#pragma once
#include "foundation/helpers/ExtensionMethod.h"
#include "server/data/rows/StaticRow.h"

/// Who and what is in the world.
namespace ServerStatics {
struct Character : StaticRow {
    /// `type` "PC" is one of the player's own; `name` is the key of a text.
    std::string id, type, name;
    /// The asset bundle with its figures, and their names there: in the world, and in the story's talks.
    std::string resource_id, skeleton_data_name, dialog_skeleton_data_name;
    /// The story's scripts that it plays when nothing happens ("null" for none) and when it is tapped.
    std::string idle_script_names, click_script_names;

    bool IsIdleScriptNull() const { return idle_script_names == "null"; }
    int IdleScriptCount() const;
    /// "" when there is none.
    std::string RandomIdleScriptName() const;
    std::string RandomClickScriptName() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("type", type)("resource_id", resource_id)("skeleton_data_name", skeleton_data_name);
        f("name", name)("idle_script_names", idle_script_names)("click_script_names", click_script_names);
        f("dialog_skeleton_data_name", dialog_skeleton_data_name);
    }
};

/// A building, a carpet or a cover of tiles.
struct WorldStructure : StaticRow {
    enum class EType { None, Structure, TileCover, Carpet };

    /// `resource_name` is the template that it is made from.
    std::string id, area, typeName, name, resource_name;
    /// The structures that change their skin together; "" for one without skins.
    std::string selection_group_id;
    int group_sort_order = 0;
    std::string default_animation_name;
    /// Whether it stands there before the player has done anything about it.
    bool enable_from_start = false;

    EType type() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("area", area)("type", typeName)("name", name)("resource_name", resource_name);
        f("selection_group_id", selection_group_id)("group_sort_order", group_sort_order);
        f("default_animation_name", default_animation_name)("enable_from_start", enable_from_start);
    }
};

/// A look for a group of structures.
struct WorldStructureSkin : StaticRow {
    /// `name` is the key of a text, `price` a text for `ItemIdsData`.
    std::string id, name, target_group_id, price;
    /// The layer of the structures' animations that shows it, and the animation when it is chosen.
    int layer_id = 0;
    std::string result_ani_key;
    std::string icon_assetbundle_id, icon, selection_ani_key, building_ani_key;
    int order = 0;

    void Fields(FieldList& f) override
    {
        f("id", id)("name", name)("target_group_id", target_group_id)("layer_id", layer_id);
        f("icon_assetbundle_id", icon_assetbundle_id)("icon", icon)("selection_ani_key", selection_ani_key);
        f("building_ani_key", building_ani_key)("result_ani_key", result_ani_key)("price", price);
        f("order", order);
    }
};
} // namespace ServerStatics

template <> struct EnumNames<ServerStatics::WorldStructure::EType> {
    static constexpr std::pair<std::string_view, ServerStatics::WorldStructure::EType> NAMES[] = {
        {"Structure", ServerStatics::WorldStructure::EType::Structure},
        {"TileCover", ServerStatics::WorldStructure::EType::TileCover},
        {"Carpet", ServerStatics::WorldStructure::EType::Carpet}};
};

inline ServerStatics::WorldStructure::EType ServerStatics::WorldStructure::type() const
{
    return ExtensionMethod::ToEnum(typeName, EType::None);
}
