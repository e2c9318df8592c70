#pragma once
#include "storage/FileIOExtension.h"
#include "storage/ValueStore.h"

/// A store of values that is kept in an enciphered file.
class FileMap : public ValueStore {
public:
    /// A copy of all values of one type; none when there was never one.
    template <class T> std::optional<OrderedMap<std::string, T>> GetDictionary() const
    {
        using Dictionary = OrderedMap<std::string, T>;
        return Table<T>().IsNothing() ? std::nullopt : std::optional(FromJson<Dictionary>(Table<T>()));
    }
    /// In place of all values of one type.
    template <class T> void SetDictionary(const OrderedMap<std::string, T>& inValues)
    {
        _tables.Set(TypeName<T>(), ToJson(inValues));
    }

    static bool Save(const FileMap& inMap, const std::string& inFile, const std::string& inKey)
    {
        return FileIOExtension::SaveAsFile(inMap, inFile, inKey) == FileIOExtension::EReturn::SUCCESS;
    }
    static std::optional<FileMap> Load(const std::string& inFile, const std::string& inKey)
    {
        return FileIOExtension::LoadFromFile<FileMap>(inFile, inKey);
    }
};
