#include "engine/Geometry.h"
#include <numbers>

namespace {
constexpr float TO_RADIANS = std::numbers::pi_v<float> / 180;
constexpr float NOTHING = 1e-12f;

Vec3 Cross(Vec3 inA, Vec3 inB)
{
    return {inA.y * inB.z - inA.z * inB.y, inA.z * inB.x - inA.x * inB.z, inA.x * inB.y - inA.y * inB.x};
}
float Dot(Vec3 inA, Vec3 inB)
{
    return inA.x * inB.x + inA.y * inB.y + inA.z * inB.z;
}

float Turned(float inRadians)
{
    const float degrees = inRadians / TO_RADIANS;
    return degrees < 0 ? degrees + 360 : degrees;
}

// Gives every axis that was scaled to nothing a direction across the others.
std::array<bool, 3> FillLostAxes(Vec3 (&ioAxes)[3])
{
    std::array<bool, 3> isLost;
    for (int i = 0; i < 3; ++i)
        isLost[i] = Dot(ioAxes[i], ioAxes[i]) < NOTHING;
    for (int i = 0; i < 3; ++i) {
        if (!isLost[i])
            continue;
        const Vec3 &next = ioAxes[(i + 1) % 3], &afterNext = ioAxes[(i + 2) % 3];
        Vec3 across = Cross(next, afterNext);
        for (const Vec3 unit : {Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)})
            if (Dot(across, across) < NOTHING)
                across = Dot(next, next) < NOTHING ? Cross(unit, afterNext) : Cross(next, unit);
        if (Dot(across, across) < NOTHING)
            across = Vec3(i == 0, i == 1, i == 2);
        ioAxes[i] = across * (1 / across.Length());
    }
    return isLost;
}

template <size_t N> bool ReadNumbers(std::string_view inText, float* const (&outNumbers)[N], size_t inFewest)
{
    const auto parts = Text::Split(inText, ',');
    if (parts.size() < inFewest || parts.size() > N)
        return false;
    for (size_t i = 0; i < parts.size(); ++i) {
        const auto number = Text::ToFloat(parts[i]);
        if (!number)
            return false;
        *outNumbers[i] = *number;
    }
    return true;
}
} // namespace

Matrix Matrix::Of(Vec3 inPosition, Vec3 inAngles, Vec3 inScale)
{
    Matrix result;
    result.at = inPosition;
    float sz = 0, cz = 1;
    if (inAngles.z) {
        sz = std::sin(inAngles.z * TO_RADIANS);
        cz = std::cos(inAngles.z * TO_RADIANS);
    }
    if (inAngles.x == 0 && inAngles.y == 0) {
        result.x = Vec3(cz, sz, 0) * inScale.x;
        result.y = Vec3(-sz, cz, 0) * inScale.y;
        result.z = Vec3(0, 0, inScale.z);
        return result;
    }
    const float sx = std::sin(inAngles.x * TO_RADIANS), cx = std::cos(inAngles.x * TO_RADIANS);
    const float sy = std::sin(inAngles.y * TO_RADIANS), cy = std::cos(inAngles.y * TO_RADIANS);
    result.x = Vec3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz) * inScale.x;
    result.y = Vec3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz) * inScale.y;
    result.z = Vec3(sy * cx, -sx, cy * cx) * inScale.z;
    return result;
}

Matrix Matrix::Inverse() const
{
    Vec3 axes[3] = {x, y, z};
    const auto isLost = FillLostAxes(axes);
    const float size = Dot(axes[0], Cross(axes[1], axes[2]));
    Vec3 rows[3];
    for (int i = 0; i < 3; ++i)
        if (!isLost[i] && std::abs(size) > NOTHING)
            rows[i] = Cross(axes[(i + 1) % 3], axes[(i + 2) % 3]) * (1 / size);
    return {{rows[0].x, rows[1].x, rows[2].x},
            {rows[0].y, rows[1].y, rows[2].y},
            {rows[0].z, rows[1].z, rows[2].z},
            Vec3() - Vec3(Dot(rows[0], at), Dot(rows[1], at), Dot(rows[2], at))};
}

Vec3 Matrix::Scale() const
{
    const float mirrored = Dot(x, Cross(y, z)) < 0 ? -1 : 1;
    return {x.Length() * mirrored, y.Length(), z.Length()};
}

Vec3 Matrix::Angles() const
{
    Vec3 axes[3] = {x, y, z};
    FillLostAxes(axes);
    if (Dot(axes[0], Cross(axes[1], axes[2])) < 0)
        axes[0] = axes[0] * -1;
    for (Vec3& axis : axes)
        axis = axis * (1 / axis.Length());
    const float tilt = std::asin(std::clamp(-axes[2].y, -1.0f, 1.0f));
    // Looking straight up or down, only the sum of the other two turns is known.
    if (std::abs(axes[2].y) > 0.99999f)
        return {Turned(tilt), 0, Turned(std::atan2(-axes[1].x, axes[0].x))};
    return {Turned(tilt), Turned(std::atan2(axes[2].x, axes[2].z)), Turned(std::atan2(axes[0].y, axes[1].y))};
}

bool TextForm<Vec2>::Read(std::string_view inText, Vec2& outValue)
{
    return ReadNumbers(inText, {&outValue.x, &outValue.y}, 2);
}

std::string TextForm<Vec2>::Write(const Vec2& inValue)
{
    return Text::Format("{0},{1}", inValue.x, inValue.y);
}

bool TextForm<Vec3>::Read(std::string_view inText, Vec3& outValue)
{
    return ReadNumbers(inText, {&outValue.x, &outValue.y, &outValue.z}, 2);
}

std::string TextForm<Vec3>::Write(const Vec3& inValue)
{
    return Text::Format("{0},{1},{2}", inValue.x, inValue.y, inValue.z);
}

bool TextForm<Rect>::Read(std::string_view inText, Rect& outValue)
{
    return ReadNumbers(inText, {&outValue.x, &outValue.y, &outValue.width, &outValue.height}, 4);
}

std::string TextForm<Rect>::Write(const Rect& inValue)
{
    return Text::Format("{0},{1},{2},{3}", inValue.x, inValue.y, inValue.width, inValue.height);
}

bool TextForm<Color>::Read(std::string_view inText, Color& outValue)
{
    if ((inText.size() != 7 && inText.size() != 9) || inText[0] != '#' ||
        inText.find_first_not_of("0123456789abcdefABCDEF", 1) != inText.npos)
        return false;
    const auto part = [&](size_t inAt) {
        return inAt < inText.size() ? std::stoi(std::string(inText.substr(inAt, 2)), nullptr, 16) / 255.0f
                                    : 1.0f;
    };
    outValue = {part(1), part(3), part(5), part(7)};
    return true;
}

std::string TextForm<Color>::Write(const Color& inValue)
{
    char text[10];
    const auto byte = [](float inPart) {
        return unsigned(std::lround(std::clamp(inPart, 0.0f, 1.0f) * 255));
    };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(inValue.r), byte(inValue.g), byte(inValue.b),
                  byte(inValue.a));
    return text;
}

template const FieldType& FieldTypeOf<Vec2>();
template const FieldType& FieldTypeOf<Vec3>();
template const FieldType& FieldTypeOf<Rect>();
template const FieldType& FieldTypeOf<Color>();
