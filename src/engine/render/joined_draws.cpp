/*
 * Regroups the triangles of a batch so that equal materials and textures share a draw, while
 * overlapping things keep their order. JoinDraws has Overview project the vertices onto a coarse
 * grid, cuts each range into pieces with SizeOfPiece, and lets DrawFor find the draw for each
 * piece. Write then copies the pieces into a new batch, whose content replaces the old one only if
 * draws were saved. Until then the pieces and sources point into the old batch, which must not
 * change.
 */
#include "engine/render/joined_draws.h"

#include <algorithm>
#include <limits>

namespace Tavro::Engine {

namespace {

/// Where triangles stand in a picture, on a coarse grid.
class Overview {
public:
    // Has to equal the number of bits in a row's uint64_t: the masks in CellsOf are shifted on
    // that assumption.
    static constexpr int Side = 64;

    struct Box {
        int Top, Bottom;  // the rows from one to before the other
        uint64_t Columns;
    };
    class Cells {
    public:
        void Add(const Box& box) {
            for (int row = box.Top; row < box.Bottom; ++row)
                _rows[static_cast<size_t>(row)] |= box.Columns;
        }
        bool Touches(const Box& box) const {
            return std::any_of(_rows.begin() + box.Top, _rows.begin() + box.Bottom,
                               [&](uint64_t row) { return (row & box.Columns) != 0; });
        }

    private:
        std::array<uint64_t, Side> _rows{};
    };

    /// False when a point isn't in front of the viewer.
    bool Look(const std::vector<Vec3>& positions, const Mat4& toView) {
        Vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
        _places.reserve(positions.size());
        for (const Vec3& position : positions) {
            const Vec4 seen = toView * Vec4(position, 1);
            // Dividing by such a w would mirror the point or send it to infinity. JoinDraws then
            // leaves the batch as it was.
            if (seen.w <= 0) return false;
            _places.push_back(Vec2(seen) / seen.w);
            low = glm::min(low, _places.back());
            high = glm::max(high, _places.back());
        }
        // The grid spans just the batch's own extent. The lower limit keeps a batch without width
        // or height from dividing by zero.
        const Vec2 cell = glm::max((high - low) / float{Side}, 1e-6f);
        for (Vec2& place : _places)
            place = (place - low) / cell;
        return true;
    }

    // Marks the whole bounding box, so a slanted piece claims cells that it doesn't touch. That
    // can cost a join but does no harm to the order.
    Box CellsOf(std::span<const uint32_t> triangles) const {
        constexpr float Edge = 0.01f;  // what only touches covers nothing
        Vec2 low(Side), high(0);
        for (const uint32_t index : triangles) {
            low = glm::min(low, _places[index]);
            high = glm::max(high, _places[index]);
        }
        // With Edge, a piece from 2 to 4 takes cells 2 and 3, and its neighbour from 4 on starts
        // at cell 4, so the two don't touch.
        const glm::ivec2 from = glm::clamp(glm::ivec2(glm::floor(low + Edge)), 0, Side - 1);
        const glm::ivec2 to = glm::clamp(glm::ivec2(glm::ceil(high - Edge)), from + 1, glm::ivec2(Side));
        // Columns 3 to 5 give two set bits, moved up by three: bits 3 and 4. The box is at least
        // one cell wide, so the shift stays below 64, where it would be undefined.
        return {from.y, to.y, ~uint64_t{0} >> (Side - (to.x - from.x)) << from.x};
    }

private:
    std::vector<Vec2> _places;  // in cells
};

/// Triangles that share corners stay together.
size_t SizeOfPiece(std::span<const uint32_t> triangles) {
    size_t size = 0;
    for (uint32_t highest = 0; size < triangles.size(); size += 3) {
        const auto [low, high] = std::ranges::minmax(triangles.subspan(size, 3));
        if (size > 0 && low > highest) break;
        highest = std::max(highest, high);
    }
    return size;
}

/// Triangles that are drawn together.
struct JoinedDraw {
    const TriangleBatch::Range* Source;
    Overview::Cells Covered;
    std::vector<std::span<const uint32_t>> Pieces;

    bool Takes(const TriangleBatch::Range& range) const {
        return Source->Material == range.Material && Source->Texture == range.Texture;
    }
};

/// The last draw that can take the piece without passing something that covers it; a new one if there is none.
JoinedDraw& DrawFor(const TriangleBatch::Range& range, const Overview::Box& cells, std::vector<JoinedDraw>& draws) {
    for (size_t at = draws.size(); at-- > 0;) {
        // Asked before the overlap, since a piece added at the end of a draw still covers what
        // that draw holds already.
        if (draws[at].Takes(range)) return draws[at];
        if (draws[at].Covered.Touches(cells)) break;
    }
    // The reference holds only until the next draw is added, as the vector may move.
    return draws.emplace_back(JoinedDraw{&range, {}, {}});
}

void Write(const JoinedDraw& draw, const Mesh& mesh, TriangleBatch& to) {
    to.SetMaterial(draw.Source->Material);
    to.SetTexture(draw.Source->Texture);
    std::vector<TriangleBatch::Vertex> vertices;
    std::vector<uint32_t> triangles;
    for (const auto& piece : draw.Pieces) {
        const auto [low, high] = std::ranges::minmax(piece);
        vertices.clear();
        triangles.clear();
        // Copies everything from the lowest to the highest index and counts from there: for a
        // piece on vertices 8 to 11, index 9 becomes 1.
        for (size_t i = low; i <= high; ++i)
            vertices.push_back({mesh.Positions[i], mesh.Uv[i], mesh.Colours[i]});
        for (const uint32_t index : piece)
            triangles.push_back(index - low);
        to.AddTriangles(vertices, triangles);
    }
}

}  // namespace

void JoinDraws(TriangleBatch& batch, const Mat4& toView) {
    if (batch.Ranges().size() < 3) return;
    const Mesh& mesh = batch.Mesh();
    Overview overview;
    if (!overview.Look(mesh.Positions.Read(), toView)) return;

    std::vector<JoinedDraw> draws;
    const std::span triangles(mesh.Triangles.Read());
    for (const auto& range : batch.Ranges()) {
        for (auto left = triangles.subspan(range.First, range.Count); !left.empty();) {
            const auto piece = left.first(SizeOfPiece(left));
            const auto cells = overview.CellsOf(piece);
            JoinedDraw& draw = DrawFor(range, cells, draws);
            draw.Covered.Add(cells);
            draw.Pieces.push_back(piece);
            left = left.subspan(piece.size());
        }
    }
    // A range adds at most one draw, which then stands last and takes the rest of that range. So
    // there are never more draws than ranges, and an equal number means that nothing was saved.
    if (draws.size() == batch.Ranges().size()) return;

    // Built apart, because the spans and ranges being read belong to the batch itself.
    TriangleBatch joined;
    for (const JoinedDraw& draw : draws)
        Write(draw, mesh, joined);
    batch.Clear();  // and not replaced: it has its place in the graphics memory
    batch.Append(joined, Mat4(1));
}

}  // namespace Tavro::Engine
