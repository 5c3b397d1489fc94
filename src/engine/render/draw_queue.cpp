/*
 * Sorts what one camera sees by a 64-bit key and sends it to the backend pass by pass. Begin comes
 * first, then SetSource before each renderer's Add calls, then Finish, which sorts and draws.
 * Items point to meshes, batches and value blocks without owning them, so these must live until
 * Finish is done. Small neighbours are gathered in one batch, which is drawn before the next item
 * that can't join, so the sorted order holds.
 */
#include "engine/render/draw_queue.h"

#include <algorithm>
#include <bit>
#include <optional>

#include "engine/render/joined_draws.h"

namespace Tavro::Engine {

namespace {

// From here on things may be see-through, so what is behind must be drawn first.
constexpr int FirstBlendedQueue = 2500;
// Moving the vertices of a larger batch costs more than a draw of its own.
constexpr size_t LargestMergedBatch = 512, LargestMergedMesh = 16;
// The tag of shaders that ask nothing of the object's own space.
const std::string Mergeable = "Mergeable";

/// Queue, then sorting order, then distance, as one number that sorts the same way.
uint64_t SortingKey(int queue, int order, float distance) {
    const auto near = std::bit_cast<uint32_t>(std::max(distance, 0.0f));  // positive floats sort like their bits
    // Inverting the bits puts far things first: distances 1 and 2 become 0xC07FFFFF and
    // 0xBFFFFFFF, so 2 sorts ahead.
    const uint32_t depth = queue >= FirstBlendedQueue ? ~near : near;
    // Shifts numbers to 0 to 65535 so that negative ones sort first: -1 gives 32767 and 0 gives
    // 32768. The clamp keeps them from spilling into the neighbouring bits.
    const auto place = [](int number) { return static_cast<uint64_t>(std::clamp(number, -32768, 32767) + 32768); };
    return place(queue) << 48 | place(order) << 32 | depth;
}

}  // namespace

// Drops an earlier replacement, so Replace must be called after this. The viewer is kept as a
// pointer.
void DrawQueue::Begin(const Camera& viewer, const Mat4& view, const Asset<Material>& plain) {
    _viewer = &viewer;
    _worldToClip = viewer.Projection() * view;
    // GLM indexes by column first, so this is the view matrix's third row; its dot product with a
    // point gives the point's z in the camera's space.
    _depthAxis = Vec4(view[0][2], view[1][2], view[2][2], view[3][2]);
    _plain = plain;
    _items.clear();
    _order.clear();
    _merged.Clear();
    _replacement = nullptr;
}

void DrawQueue::Replace(Asset<Shader> shader, std::string tag) {
    _replacement = std::move(shader);
    _replacedTag = std::move(tag);
}

void DrawQueue::Enter(Item item, int queue, int order, const Vec3& center) {
    const float distance = glm::dot(_depthAxis, Vec4(center, 1));
    // The size before the push is the index that the item is about to get.
    _order.emplace_back(SortingKey(queue, order, distance), static_cast<uint32_t>(_items.size()));
    _items.push_back(std::move(item));
}

void DrawQueue::AddPart(const Mesh& mesh, size_t part, const Mat4& matrix, const Asset<Material>& material,
                        const ShaderValues* block, int order, const Vec3& center) {
    if (!material || !material->Shader()) return;
    Enter({&mesh, nullptr, mesh.PartAt(part), material, block, matrix}, material->Queue(), order, center);
}

void DrawQueue::Add(const Mesh& mesh, const Mat4& matrix) {
    const Vec3 center = _source->WorldBounds().Center;
    for (size_t part = 0; part < mesh.PartCount(); ++part)
        AddPart(mesh, part, matrix, _source->SharedMaterial(part), &_source->Block, _source->SortingOrder, center);
}

void DrawQueue::Add(const TriangleBatch& batch, const Mat4& matrix) {
    if (batch.IsEmpty()) return;
    auto material = _source->SharedMaterial();
    if (!material) material = _plain;
    // The whole batch sorts as one item, in the queue of its first range's material, or of the
    // fallback if that range has none.
    const auto& first = batch.Ranges().front().Material ? batch.Ranges().front().Material : material;
    if (!first) return;
    Enter({nullptr, &batch, {}, material, &_source->Block, matrix}, first->Queue(), _source->SortingOrder,
          _source->WorldBounds().Center);
}

void DrawQueue::Finish() {
    std::sort(_order.begin(), _order.end());  // equal keys stay in the order in which they were added
    const auto drawMerged = [this] {
        if (_merged.IsEmpty()) return;
        JoinDraws(_merged, _worldToClip);
        // The vertices are already in world space, hence the identity matrix. No block is lost,
        // since only items with an empty one are merged.
        DrawBatch(_merged, Mat4(1), _plain, nullptr);
        _merged.Clear();
    };
    for (const auto& [key, index] : _order) {
        const Item& item = _items[index];
        // Counts the whole mesh even for a single part, because AppendMesh copies all its
        // vertices.
        const size_t size = (item.Batch ? item.Batch->Mesh() : *item.Mesh).Positions.Count();
        // A merged draw can't carry values of a single object. The block is read without a check,
        // so AddPart must not be given null.
        const bool isPlain = item.Block->All().empty();
        if (item.Batch && isPlain && size <= LargestMergedBatch) {
            _merged.Append(*item.Batch, item.Matrix, item.Material);
        } else if (item.Mesh && isPlain && size <= LargestMergedMesh &&
                   item.Material->Shader()->Tags.contains(Mergeable)) {
            AppendMesh(item);
        } else {
            // What was gathered sorts before this item, so it has to be drawn first.
            drawMerged();
            if (item.Batch) {
                DrawBatch(*item.Batch, item.Matrix, item.Material, item.Block);
            } else {
                DrawMesh(item);
            }
        }
    }
    drawMerged();
    // A replacement lasts for one Finish; the next round draws with the materials' own shaders
    // again.
    _replacement = nullptr;
}

void DrawQueue::AppendMesh(const Item& item) {
    const Engine::Mesh& mesh = *item.Mesh;
    std::vector<TriangleBatch::Vertex> vertices;
    for (size_t i = 0; i < mesh.Positions.Count(); ++i) {
        // Only places, texture coordinates and colours are carried over. Missing coordinates
        // become zero and missing colours white, which leaves a tint unchanged when multiplied.
        vertices.push_back({Vec3(item.Matrix * Vec4(mesh.Positions[i], 1)), i < mesh.Uv.Count() ? mesh.Uv[i] : Vec2(0),
                            i < mesh.Colours.Count() ? mesh.Colours[i] : Colour32(255, 255, 255)});
    }
    _merged.SetMaterial(item.Material);
    // All vertices go in, so the part's indices fit without renumbering; First and Count are
    // positions in the index list.
    _merged.AddTriangles(vertices, std::span(mesh.Triangles.Read()).subspan(item.Part.First, item.Part.Count));
}

void DrawQueue::DrawPasses(DrawCall call) {
    std::optional<Material> replaced;
    if (_replacement) {
        if (!call.Material->Shader()->Tags.contains(_replacedTag)) return;
        // Works on a copy, so the shared material keeps its shader. The copy is declared outside
        // the block because the call points to it throughout the loop below.
        replaced.emplace(*call.Material).SetShader(_replacement);
        call.Material = &*replaced;
    }
    for (; call.Pass < call.Material->Shader()->Passes.size(); ++call.Pass)
        _backend.Draw(call);
}

void DrawQueue::DrawMesh(const Item& item) {
    DrawCall call{.Mesh = item.Mesh,
                  .Part = item.Part,
                  .Material = item.Material.get(),
                  .Pass = 0,
                  .Matrix = &item.Matrix,
                  .Block = item.Block,
                  .Globals = &_globals};
    DrawPasses(call);
}

void DrawQueue::DrawBatch(const TriangleBatch& batch, const Mat4& matrix, const Asset<Material>& material,
                          const ShaderValues* block) {
    for (const auto& range : batch.Ranges()) {
        const Material* with = range.Material ? range.Material.get() : material.get();
        // The fallback may be null too, so a range can end up without a material and is passed
        // over.
        if (!with || !with->Shader()) continue;
        DrawCall call{.Mesh = &batch.Mesh(),
                      .Part = {range.First, range.Count},
                      .Material = with,
                      .Pass = 0,
                      .Matrix = &matrix,
                      .Block = block,
                      .Globals = &_globals,
                      .MainTexture = range.Texture.get()};
        DrawPasses(call);
    }
}

}  // namespace Tavro::Engine
