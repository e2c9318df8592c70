#include "base/Fields.h"

std::shared_ptr<void> FieldKinds::Own(void* inValue, void (*inDelete)(void*))
{
    return {inValue, inDelete};
}

template const FieldType& FieldTypeOf<std::string>();
template const FieldType& FieldTypeOf<bool>();
template const FieldType& FieldTypeOf<int>();
template const FieldType& FieldTypeOf<int64_t>();
template const FieldType& FieldTypeOf<float>();
template const FieldType& FieldTypeOf<double>();
template const FieldType& FieldTypeOf<Json>();
template const FieldType& FieldTypeOf<std::vector<std::string>>();
template const FieldType& FieldTypeOf<std::vector<int>>();
