/*
 * Shifts texture offsets in a renderer's material, by curves in CurveOffset and its subclasses or
 * at a steady rate in TrailUV. Enabling a CurveOffset takes the material, has the maps chosen,
 * writes the offsets for ratio 0 and starts the clock. Updates then pass the clock's ratio through
 * WriteOffsets to Map::Write, and both ways end in SetTextureOffset.
 */
#include "art/components/timed/texture_offsets.h"

#include "engine/core/console.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

namespace {

Engine::ValueId TilingOf(const std::string& texture) { return texture + "Tiling"; }

/// Keeps the texture's scale.
void SetTextureOffset(Engine::Material& material, Engine::ValueId tiling, const Engine::Vec2& offset) {
    // Scale lies in the first two numbers and offset in the last two: (2, 2, 0, 0) with an offset
    // of (0.5, 0) becomes (2, 2, 0.5, 0).
    material.Set(tiling, Engine::Vec4(Engine::Vec2(material.Get(tiling, Engine::Vec4(1, 1, 0, 0))), offset));
}

}  // namespace

void CurveOffset::Describe(Engine::Type<CurveOffset>& type) {
    type.Fields(TAVRO_MEMBERS(CurveOffset, Loop, DelayTime, Duration));
}

void CurveOffset::Map::Choose(MapType map, AnimeType axes) {
    // An undefined map or axes value leaves no id, and Write then does nothing.
    _tiling.reset();
    if (Foundation::IsDefined(map) && Foundation::IsDefined(axes)) _tiling = TilingOf(Foundation::EnumName(map));
    // Xaxis gives (1, 0), Yaxis (0, 1) and any other value (1, 1). An axis at 0 stays at its start
    // offset.
    _moves = Engine::Vec2(axes != AnimeType::Yaxis, axes != AnimeType::Xaxis);
}

void CurveOffset::Map::Write(Engine::Material& material, float ratio, const Engine::Vec2& start,
                             const Engine::Vec2& scale, const Engine::Curve& x, const Engine::Curve& y) const {
    if (_tiling)
        SetTextureOffset(material, *_tiling,
                         start + _moves * scale * Engine::Vec2(x.Evaluate(ratio), y.Evaluate(ratio)));
}

void CurveOffset::OnEnable() {
    auto* renderer = Object().Get<Engine::Renderer>();
    if (!renderer || !renderer->OwnMaterial()) {
        Engine::Console::Current().Warn("{0}", renderer ? "CurveOffset Miss Material." : "CurveOffset Miss Renderer.");
        return SetEnabled(false);
    }
    _gotMaterial = renderer->SharedMaterial();
    // Must come before the first write, which skips a map without an id.
    CheckUVanimeFn();
    WriteOffsets(*_gotMaterial, 0);
    _clock.Start(*this, DelayTime, [this] { _loops = Loop; });
}

void CurveOffset::OnUpdate() {
    if (_clock.Advance()) WriteOffsets(*_gotMaterial, _clock.Ratio(Duration, _loops));
}

void CurveOffset1Map::Describe(Engine::Type<CurveOffset1Map>& type) {
    using T = CurveOffset1Map;
    type.Inherit<CurveOffset>();
    type.Fields(
        TAVRO_MEMBERS(T, UserMapType, UserAnimeType, OffsetStart, OffsetScale, OffsetXaxisByTime, OffsetYaxisByTime));
}

void CurveOffset1Map::WriteOffsets(Engine::Material& material, float ratio) const {
    _mapNow.Write(material, ratio, OffsetStart, OffsetScale, OffsetXaxisByTime, OffsetYaxisByTime);
}

void CurveOffset2Map::Describe(Engine::Type<CurveOffset2Map>& type) {
    using T = CurveOffset2Map;
    type.Inherit<CurveOffset>();
    type.Fields(TAVRO_MEMBERS(T, User1_MapType, User1_AnimeType, Offset1_Start, Offset1_Scale, Offset1_XaxisByTime,
                              Offset1_YaxisByTime, User2_MapType, User2_AnimeType, Offset2_Start, Offset2_Scale,
                              Offset2_XaxisByTime, Offset2_YaxisByTime));
}

void CurveOffset2Map::CheckUVanimeFn() {
    _map1Now.Choose(User1_MapType, User1_AnimeType);
    _map2Now.Choose(User2_MapType, User2_AnimeType);
}

void CurveOffset2Map::WriteOffsets(Engine::Material& material, float ratio) const {
    _map1Now.Write(material, ratio, Offset1_Start, Offset1_Scale, Offset1_XaxisByTime, Offset1_YaxisByTime);
    // If both maps are of the same type, this second write replaces the offset of the first.
    _map2Now.Write(material, ratio, Offset2_Start, Offset2_Scale, Offset2_XaxisByTime, Offset2_YaxisByTime);
}

}  // namespace Tavro::TechArt

namespace Tavro::Art {

void TrailUV::Describe(Engine::Type<TrailUV>& type) {
    type.Fields(TAVRO_MEMBERS(TrailUV, uvAnimationRate, textureName, uvOffset));
}

void TrailUV::OnStart() {
    myFx = Object().Get<Engine::TrailRenderer>();
    _tiling = TechArt::TilingOf(textureName);
}

void TrailUV::OnUpdate() {
    // The sum begins at the uvOffset set in the fields and is not wrapped: a rate of 0.5 adds 1 in
    // two seconds. It grows even while there is no trail to write to.
    uvOffset += uvAnimationRate * Foundation::Clock::Current().DeltaTime();
    if (Engine::Material* material = myFx ? myFx->OwnMaterial() : nullptr)
        TechArt::SetTextureOffset(*material, _tiling, uvOffset);
}

}  // namespace Tavro::Art
