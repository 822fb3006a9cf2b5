#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    operator Vec2() const { return {x, y}; }
    bool operator==(const Vec3&) const = default;
    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

// Red, green, blue and alpha from 0 to 1. Files may also write "#rrggbb", "#rrggbbaa" or "#rgb".
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    bool operator==(const Color&) const = default;
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

// An axis-aligned rectangle; y points up.
struct Box {
    Vec2 min, max;

    bool operator==(const Box&) const = default;
    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) / 2; }
    bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
    bool Overlaps(const Box& o) const {
        return min.x <= o.max.x && o.min.x <= max.x && min.y <= o.max.y && o.min.y <= max.y;
    }
    Box Around(const Box& o) const {
        return {{std::min(min.x, o.min.x), std::min(min.y, o.min.y)},
                {std::max(max.x, o.max.x), std::max(max.y, o.max.y)}};
    }
};

inline float Lerp(float from, float to, float t) { return from + (to - from) * t; }
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
inline Vec3 Lerp(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
inline Color Lerp(Color a, Color b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
inline float Clamp01(float t) { return std::clamp(t, 0.0f, 1.0f); }
inline float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// An affine transform: p -> x * p.x + y * p.y + z * p.z + origin.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    // Scales, then rotates about z, x and y in that order, then moves. Angles are in degrees.
    static Matrix Of(Vec3 position, Vec3 rotation, Vec3 scale);

    Vec3 Direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
    Vec3 operator*(Vec3 p) const { return Direction(p) + origin; }
    Matrix operator*(const Matrix& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), *this * inner.origin};
    }
    Matrix Inverse() const; // treats an axis that was scaled to 0 as if its length were 1

    // The transformed corners of a rectangle, counterclockwise from its lower left, and their bounding box.
    std::array<Vec3, 4> Corners(const Box&) const;
    Box Bounds(const Box&) const;
};

}
