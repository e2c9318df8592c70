/*
 * Reads world records whose answers hold more than plain fields: values packed into a text, and a
 * map of skins.
 */
#include "server/data/records/World.h"
#include "foundation/helpers/ExtensionMethod.h"

std::string ServerDatas::StructureSkins::usingSkinId() const
{
    for (const auto& [id, skin] : data)
        if (skin.use != 0)
            return id;
    return "";
}

Vec2 ServerDatas::Character::Index() const
{
    // Without a comma the end of the text takes its place, so "12" gives x 12 and y 0.
    const size_t comma = std::min(index.find(','), index.size());
    return {ExtensionMethod::FloatValue(index.substr(0, comma)),
            comma < index.size() ? ExtensionMethod::FloatValue(index.substr(comma + 1)) : 0};
}

double ServerDatas::Parcel::created() const
{
    return ExtensionMethod::IntValue(std::string_view(id).substr(id.rfind('_') + 1));
}

void ServerDatas::StructureSkins::Fields(FieldList& f)
{
    f("id", id)("tm", tm).OnlyRead()("data", data);
}

void ServerDatas::StructureSkins::Data::Fields(FieldList& f)
{
    f("tm", tm)("created", created)("use", use);
}

void ServerDatas::StructureSkins::DecodeToCustomData(const Json& inObject)
{
    // The skins are the members of the answer itself, so the whole object is read as the map.
    FromJson(inObject, data);
}
