#include "engine/base/math.h"

namespace engine {

namespace {

Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

bool IsFlat(Vec3 axis) { return Dot(axis, axis) < 1e-12f; }

// Returns a unit vector that is perpendicular to `a` and `b`, or `otherwise` if they are parallel. Inverse() uses it
// instead of an axis of length 0, with which a matrix has no inverse.
Vec3 Across(Vec3 a, Vec3 b, Vec3 otherwise) {
    const Vec3 across = Cross(a, b);
    const float length = across.Length();
    return length > 0 ? across / length : otherwise;
}

}

Matrix Matrix::Of(Vec3 position, Vec3 rotation, Vec3 scale) {
    const float cz = std::cos(Radians(rotation.z)), sz = std::sin(Radians(rotation.z));
    Matrix m;
    m.origin = position;
    if (rotation.x == 0 && rotation.y == 0) {
        m.x = Vec3{cz, sz, 0} * scale.x;
        m.y = Vec3{-sz, cz, 0} * scale.y;
        m.z = Vec3{0, 0, scale.z};
        return m;
    }
    const float cx = std::cos(Radians(rotation.x)), sx = std::sin(Radians(rotation.x));
    const float cy = std::cos(Radians(rotation.y)), sy = std::sin(Radians(rotation.y));
    m.x = Vec3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz} * scale.x;
    m.y = Vec3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz} * scale.y;
    m.z = Vec3{sy * cx, -sx, cy * cx} * scale.z;
    return m;
}

Matrix Matrix::Inverse() const {
    Vec3 a = x, b = y, c = z;
    if (IsFlat(c)) c = Across(a, b, {0, 0, 1});
    if (IsFlat(b)) b = Across(c, a, {0, 1, 0});
    if (IsFlat(a)) a = Across(b, c, {1, 0, 0});
    const Vec3 bc = Cross(b, c), ca = Cross(c, a), ab = Cross(a, b);
    const float volume = Dot(a, bc);
    if (volume == 0) return {};
    const Vec3 rowX = bc / volume, rowY = ca / volume, rowZ = ab / volume;
    Matrix inverse{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

std::array<Vec3, 4> Matrix::Corners(const Box& box) const {
    return {*this * Vec3(box.min), *this * Vec3(box.max.x, box.min.y), *this * Vec3(box.max),
            *this * Vec3(box.min.x, box.max.y)};
}

Box Matrix::Bounds(const Box& box) const {
    const auto corners = Corners(box);
    Box bounds{corners[0], corners[0]};
    for (const Vec2 corner : corners) bounds = bounds.Around({corner, corner});
    return bounds;
}

}
