#pragma once
#include "base/Fields.h"

/// Points, colours and matrices. y is up, angles are in degrees, counter-clockwise positive.
struct Vec2 {
    float x = 0, y = 0;

    friend Vec2 operator+(Vec2 inA, Vec2 inB) { return {inA.x + inB.x, inA.y + inB.y}; }
    friend Vec2 operator-(Vec2 inA, Vec2 inB) { return {inA.x - inB.x, inA.y - inB.y}; }
    friend Vec2 operator*(Vec2 inA, Vec2 inB) { return {inA.x * inB.x, inA.y * inB.y}; }
    friend Vec2 operator*(Vec2 inA, float inFactor) { return {inA.x * inFactor, inA.y * inFactor}; }
    friend Vec2 operator/(Vec2 inA, float inDivisor) { return {inA.x / inDivisor, inA.y / inDivisor}; }
    friend bool operator==(const Vec2&, const Vec2&) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3() = default;
    Vec3(float inX, float inY, float inZ = 0) : x(inX), y(inY), z(inZ) {}
    Vec3(Vec2 inPoint, float inZ = 0) : x(inPoint.x), y(inPoint.y), z(inZ) {}
    Vec2 XY() const { return {x, y}; }

    friend Vec3 operator+(Vec3 inA, Vec3 inB) { return {inA.x + inB.x, inA.y + inB.y, inA.z + inB.z}; }
    friend Vec3 operator-(Vec3 inA, Vec3 inB) { return {inA.x - inB.x, inA.y - inB.y, inA.z - inB.z}; }
    friend Vec3 operator*(Vec3 inA, float inFactor)
    {
        return {inA.x * inFactor, inA.y * inFactor, inA.z * inFactor};
    }
    friend bool operator==(const Vec3&, const Vec3&) = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend Color operator*(const Color& inA, const Color& inB)
    {
        return {inA.r * inB.r, inA.g * inB.g, inA.b * inB.b, inA.a * inB.a};
    }
    friend bool operator==(const Color&, const Color&) = default;
};

/// A box by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 inPoint) const
    {
        return inPoint.x >= x && inPoint.y >= y && inPoint.x < x + width && inPoint.y < y + height;
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

template <class T> T Lerp(T inFrom, T inTo, float inPart)
{
    return inFrom + (inTo - inFrom) * inPart;
}
inline Color Lerp(Color inFrom, Color inTo, float inPart)
{
    return {Lerp(inFrom.r, inTo.r, inPart), Lerp(inFrom.g, inTo.g, inPart), Lerp(inFrom.b, inTo.b, inPart),
            Lerp(inFrom.a, inTo.a, inPart)};
}

/// An affine map of space: three columns and a place.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, at;

    /// Turned about z first, then x, then y.
    static Matrix Of(Vec3 inPosition, Vec3 inAngles, Vec3 inScale);
    Vec3 Point(Vec3 inPoint) const { return x * inPoint.x + y * inPoint.y + z * inPoint.z + at; }
    Vec3 Direction(Vec3 inPoint) const { return x * inPoint.x + y * inPoint.y + z * inPoint.z; }
    /// The box around where the rectangle comes to lie.
    Rect Around(const Rect& inArea) const
    {
        const Vec2 at = Point({inArea.x, inArea.y}).XY();
        const Vec2 across = x.XY() * inArea.width, up = y.XY() * inArea.height;
        return {at.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f),
                at.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f), std::abs(across.x) + std::abs(up.x),
                std::abs(across.y) + std::abs(up.y)};
    }
    /// A direction that was scaled to nothing comes back as nothing.
    Matrix Inverse() const;
    /// The angles, 0 to 360, and scale that `Of` would make this from; a skewed matrix gives the nearest.
    Vec3 Angles() const;
    Vec3 Scale() const;
    friend Matrix operator*(const Matrix& inOuter, const Matrix& inInner)
    {
        return {inOuter.Direction(inInner.x), inOuter.Direction(inInner.y), inOuter.Direction(inInner.z),
                inOuter.Point(inInner.at)};
    }
};

// In templates: "3,4", "3,4,5" and for colours "#RRGGBB" or "#RRGGBBAA".
template <> struct TextForm<Vec2> {
    static bool Read(std::string_view inText, Vec2& outValue);
    static std::string Write(const Vec2& inValue);
};
template <> struct TextForm<Vec3> {
    static bool Read(std::string_view inText, Vec3& outValue);
    static std::string Write(const Vec3& inValue);
};
template <> struct TextForm<Color> {
    static bool Read(std::string_view inText, Color& outValue);
    static std::string Write(const Color& inValue);
};
/// "x,y,width,height"
template <> struct TextForm<Rect> {
    static bool Read(std::string_view inText, Rect& outValue);
    static std::string Write(const Rect& inValue);
};

extern template const FieldType& FieldTypeOf<Vec2>();
extern template const FieldType& FieldTypeOf<Vec3>();
extern template const FieldType& FieldTypeOf<Rect>();
extern template const FieldType& FieldTypeOf<Color>();
