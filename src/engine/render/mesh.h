#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/core/assets.h"
#include "engine/render/gpu_copy.h"
#include "engine/render/image.h"

namespace Tavro::Engine {

/// A box around something, along the axes.
struct Bounds {
    Vec3 Center{0}, Extents{0};

    Vec3 Min() const { return Center - Extents; }
    Vec3 Max() const { return Center + Extents; }
    static Bounds Between(const Vec3& low, const Vec3& high) { return {(low + high) * 0.5f, (high - low) * 0.5f}; }
    static Bounds Around(std::span<const Vec3> points);
    Bounds Moved(const Mat4& matrix) const;
};

inline uint64_t LastMeshVersion = 0;

/// One kind of data of a mesh. Reading costs nothing; writing marks it to be uploaded before the next drawing.
template <class T>
class MeshData {
public:
    const std::vector<T>& Read() const { return _items; }
    std::vector<T>& Write() {
        _version = ++LastMeshVersion;
        return _items;
    }
    MeshData& operator=(std::vector<T> items) {
        Write() = std::move(items);
        return *this;
    }
    size_t Count() const { return _items.size(); }
    const T& operator[](size_t index) const { return _items[index]; }
    /// Data of one version is the same everywhere; 0 is none.
    uint64_t Version() const { return _version; }

private:
    std::vector<T> _items;
    uint64_t _version = 0;
};

/// What ties a mesh to bones: for each vertex up to four of them, and where each bone was when the mesh was made.
struct Skin {
    struct Influence {
        std::array<uint16_t, 4> Bones{};
        std::array<float, 4> Weights{1, 0, 0, 0};
    };
    std::vector<Influence> Influences;
    std::vector<Mat4> BindPoses;  // from the mesh's space to each bone's
    std::vector<std::string> Bones;
};

/// Triangles that can be rewritten at run time. A triangle faces who sees its corners go clockwise.
class Mesh {
public:
    std::string Name;

    MeshData<Vec3> Positions;
    MeshData<Vec3> Normals;
    MeshData<Vec2> Uv;
    MeshData<Vec2> Uv2;
    MeshData<Colour32> Colours;  // white when there are none
    MeshData<uint32_t> Triangles;

    /// Parts of the triangles, each drawn with the material of the same place; none means one of all.
    struct Part {
        uint32_t First = 0, Count = 0;
    };
    std::vector<Part> Parts;
    Asset<const Engine::Skin> Skin;

    size_t PartCount() const { return Parts.empty() ? 1 : Parts.size(); }
    Part PartAt(size_t index) const {
        return Parts.empty() ? Part{0, static_cast<uint32_t>(Triangles.Count())} : Parts[index];
    }

    void Clear();
    /// One normal a vertex, from the triangles around it.
    void RecalculateNormals();
    Bounds CalculateBounds() const { return Bounds::Around(Positions.Read()); }
    Asset<Mesh> Copy() const { return std::make_shared<Mesh>(*this); }

    struct Placed {
        const Mesh* Source;
        Mat4 Matrix{1};
    };
    /// All meshes, moved, as one part; vertices and triangles stay in order.
    static Asset<Mesh> Combine(std::span<const Placed> meshes, std::string name = {});

    /// A square of side 1 in the x-y plane, facing -Z.
    static const Asset<Mesh>& Quad();

    mutable GpuSlot Gpu;
};

}  // namespace Tavro::Engine
