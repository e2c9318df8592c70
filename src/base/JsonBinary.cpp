#include "base/JsonBudget.h"
#include "base/Log.h"
#include "base/Text.h"

namespace {
/// What stands before each value in the binary form.
enum ETag : uint8_t { ARRAY = 1, OBJECT, TEXT, INTEGER, DOUBLE, TRUTH, FLOAT };

template <class Number> void WriteRaw(Number inNumber, std::string& outBytes)
{
    outBytes.append(reinterpret_cast<const char*>(&inNumber), sizeof inNumber);
}

void WriteString(std::string_view inText, std::string& outBytes)
{
    size_t length = inText.size();
    for (; length >= 0x80; length >>= 7)
        outBytes += char(length | 0x80);
    outBytes += char(length);
    outBytes += inText;
}

/// A text is kept as a number only when the number gives the very same text again.
void WriteScalar(const std::string& inText, std::string& outBytes)
{
    const auto written = [&](ETag inTag, auto inNumber, const std::string& inTextOfNumber) {
        if (inTextOfNumber != inText)
            return false;
        outBytes += char(inTag);
        WriteRaw(inNumber, outBytes);
        return true;
    };
    if (inText == "True" || inText == "False") {
        written(TRUTH, inText == "True", inText);
        return;
    }
    const bool mayBeNumber =
        !inText.empty() && inText.size() < 32 && (inText[0] == '-' || std::isdigit(uint8_t(inText[0])));
    if (mayBeNumber) {
        const int integer = Text::ToInt(inText).value_or(0);
        const float single = Text::ToFloat(inText).value_or(0);
        const double precise = Text::ToDouble(inText).value_or(0);
        if (written(INTEGER, integer, std::to_string(integer)) ||
            written(FLOAT, single, Text::FromNumber(single)) ||
            written(DOUBLE, precise, Text::FromNumber(precise)))
            return;
    }
    outBytes += char(TEXT);
    WriteString(inText, outBytes);
}

void WriteNode(const Json& inValue, std::string& outBytes)
{
    if (inValue.IsObject()) {
        outBytes += char(OBJECT);
        WriteRaw(int32_t(inValue.Count()), outBytes);
        for (const auto& [key, value] : inValue.Members()) {
            WriteString(key, outBytes);
            WriteNode(value, outBytes);
        }
    } else if (inValue.IsArray()) {
        outBytes += char(ARRAY);
        WriteRaw(int32_t(inValue.Count()), outBytes);
        for (const Json& item : inValue.Items())
            WriteNode(item, outBytes);
    } else
        WriteScalar(inValue.Text(), outBytes);
}

class BinaryReader {
public:
    BinaryReader(std::string_view inBytes, int64_t inMostMemory) : _left(inBytes), _budget(inMostMemory) {}

    Json Read()
    {
        Json result;
        ReadNode(result, 0);
        return result;
    }

private:
    void ReadNode(Json& outValue, int inDepth)
    {
        const auto tag = Number<uint8_t>();
        if (const char* fault = _budget.Fault(inDepth, tag == ARRAY || tag == OBJECT))
            throw std::runtime_error(fault);
        switch (tag) {
        case ARRAY:
            outValue = Json::Array();
            for (int32_t left = Number<int32_t>(); left > 0; --left) {
                Json item;
                ReadNode(item, inDepth + 1);
                outValue.Add(std::move(item));
            }
            break;
        case OBJECT:
            outValue = Json::Object();
            for (int32_t left = Number<int32_t>(); left > 0; --left)
                ReadNode(outValue.At(String()), inDepth + 1);
            break;
        case TEXT:
            outValue = Json(String());
            break;
        case INTEGER:
            outValue = Json(Number<int32_t>());
            break;
        case DOUBLE:
            outValue = Json(Number<double>());
            break;
        case TRUTH:
            outValue = Json(Number<uint8_t>() != 0);
            break;
        case FLOAT:
            outValue = Json(Number<float>());
            break;
        default:
            throw std::runtime_error("Error deserializing JSON. Unknown tag: " + std::to_string(tag));
        }
    }

    template <class T> T Number()
    {
        T result;
        std::memcpy(&result, Take(sizeof result).data(), sizeof result);
        return result;
    }

    std::string_view String()
    {
        uint64_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto part = Number<uint8_t>();
            length |= uint64_t(part & 0x7F) << shift;
            if (part < 0x80)
                return Take(length);
        }
        throw std::runtime_error("a broken length");
    }

    std::string_view Take(size_t inLength)
    {
        if (inLength > _left.size())
            throw std::runtime_error("cut short");
        const std::string_view result = _left.substr(0, inLength);
        _left.remove_prefix(inLength);
        return result;
    }

    std::string_view _left;
    JsonBudget _budget;
};
} // namespace

std::string Json::ToBinary() const
{
    std::string result;
    WriteNode(*this, result);
    return result;
}

Json Json::FromBinary(std::string_view inBytes, std::string_view inSource, int64_t inMostMemory)
{
    try {
        return BinaryReader(inBytes, inMostMemory).Read();
    } catch (const std::runtime_error& error) {
        Log::Error(std::string(inSource) + ": " + error.what());
        return {};
    }
}
