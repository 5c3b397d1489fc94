/*
 * Does the geometry work of meshes: boxes around points, normals from triangles, the merging of
 * placed meshes, and one shared quad. Data is changed through Write, which gives it a new version,
 * and the references it returns are used until the work is done. Combine builds a new mesh and
 * leaves its sources as they were.
 */
#include "engine/render/mesh.h"

#include <glm/geometric.hpp>
#include <glm/mat3x3.hpp>
#include <glm/matrix.hpp>

namespace Tavro::Engine {

Bounds Bounds::Around(std::span<const Vec3> points) {
    if (points.empty()) return {};
    Vec3 low = points[0], high = points[0];
    for (const Vec3& point : points) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return Between(low, high);
}

Bounds Bounds::Moved(const Mat4& matrix) const {
    // The absolute columns add up to the new half sizes, so the result is again along the axes and
    // holds the whole turned box: extents (1, 1, 1) turned by 45 degrees around z become about
    // (1.41, 1.41, 1).
    const glm::mat3 turn(matrix);
    return {Vec3(matrix * Vec4(Center, 1)),
            glm::abs(turn[0]) * Extents.x + glm::abs(turn[1]) * Extents.y + glm::abs(turn[2]) * Extents.z};
}

// Name and Skin stay as they are.
void Mesh::Clear() {
    Positions.Write().clear();
    Normals.Write().clear();
    Uv.Write().clear();
    Uv2.Write().clear();
    Colours.Write().clear();
    Triangles.Write().clear();
    Parts.clear();
}

void Mesh::RecalculateNormals() {
    const auto& positions = Positions.Read();
    const auto& triangles = Triangles.Read();
    auto& normals = Normals.Write();
    normals.assign(positions.size(), Vec3(0));
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        const uint32_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        // Not normalised, so that a larger triangle weighs more in the sum. The first triangle of
        // Quad has the edges (0, 1, 0) and (1, 1, 0), which give (0, 0, -1).
        const Vec3 face = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
        normals[a] += face;
        normals[b] += face;
        normals[c] += face;
    }
    for (Vec3& normal : normals) {
        const float length = glm::length(normal);
        // A vertex without triangles, or one whose faces cancel out, has no length to divide by
        // and points up.
        normal = length > 0 ? normal / length : Vec3(0, 1, 0);
    }
}

Asset<Mesh> Mesh::Combine(std::span<const Placed> meshes, std::string name) {
    auto combined = std::make_shared<Mesh>();
    combined->Name = std::move(name);
    auto& positions = combined->Positions.Write();
    auto& normals = combined->Normals.Write();
    auto& uv = combined->Uv.Write();
    auto& uv2 = combined->Uv2.Write();
    auto& colours = combined->Colours.Write();
    auto& triangles = combined->Triangles.Write();

    // What one mesh lacks and another has is filled up, so that every vertex keeps its own.
    const auto append = [&](auto& all, const auto& data, size_t count, auto missing) {
        // Must run before the new positions are added, as positions.size() stands for the vertices
        // so far. If 4 vertices had no uv and a mesh of 3 has them, 4 zeros go in front; data that
        // no mesh has stays empty.
        if (data.Count() == 0 && all.empty()) return;
        all.resize(positions.size(), missing);
        all.insert(all.end(), data.Read().begin(), data.Read().end());
        all.resize(positions.size() + count, missing);
    };
    for (const auto& [mesh, matrix] : meshes) {
        const size_t first = positions.size(), count = mesh->Positions.Count();
        append(normals, mesh->Normals, count, Vec3(0, 1, 0));
        append(uv, mesh->Uv, count, Vec2(0));
        append(uv2, mesh->Uv2, count, Vec2(0));
        append(colours, mesh->Colours, count, Colour32(255, 255, 255));

        // The inverse transpose keeps normals at right angles to their surface when the scale is
        // uneven.
        const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(matrix)));
        for (size_t i = first; i < normals.size(); ++i)
            normals[i] = glm::normalize(turn * normals[i]);
        for (const Vec3& position : mesh->Positions.Read())
            positions.push_back(Vec3(matrix * Vec4(position, 1)));
        for (const uint32_t index : mesh->Triangles.Read())
            triangles.push_back(static_cast<uint32_t>(first) + index);
    }
    return combined;
}

const Asset<Mesh>& Mesh::Quad() {
    static const Asset<Mesh> quad = [] {
        auto mesh = std::make_shared<Mesh>();
        mesh->Name = "quad";
        mesh->Positions = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
        mesh->Normals = std::vector<Vec3>(4, {0, 0, -1});
        mesh->Uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh->Triangles = {0, 1, 2, 0, 2, 3};
        return mesh;
    }();
    return quad;
}

}  // namespace Tavro::Engine
