/*
 * Moves texture offsets over time, either on a renderer's material by curves or on a trail at a
 * steady rate. The curve base holds the timing settings, the clock and the material, and leaves
 * two hooks to its final classes: one turns the public map settings into private Map values, the
 * other writes those to a material for a given ratio. The one-map and two-map classes differ in
 * how many maps they carry. The trail component shares none of this and keeps its own rate and
 * offset.
 */
#pragma once

#include <string>

#include "art/phase_clock.h"
#include "engine/core/curve.h"
#include "engine/render/trail_renderer.h"

namespace Tavro::TechArt {

TAVRO_ENUM(MapType, int32_t, _MainTex, _MaskTex, _DetailTex)
TAVRO_ENUM(AnimeType, int32_t, Xaxis, Yaxis, XaxisAndYaxis)

/// Scrolls textures of its renderer's own material by curves, from each enabling on: once, holding the end, or looping.
class CurveOffset : public Engine::Component {
public:
    bool Loop = false;
    float DelayTime = 0, Duration = 1;

    static void Describe(Engine::Type<CurveOffset>& type);

protected:
    /// One texture and the axes that move, as they were chosen when it was enabled.
    class Map {
    public:
        void Choose(MapType map, AnimeType axes);
        void Write(Engine::Material& material, float ratio, const Engine::Vec2& start, const Engine::Vec2& scale,
                   const Engine::Curve& x, const Engine::Curve& y) const;

    private:
        // Starts empty, so a Map for which nothing was chosen names no texture property.
        std::optional<Engine::ValueId> _tiling;
        Engine::Vec2 _moves{0};
    };

private:
    virtual void CheckUVanimeFn() = 0;
    // Const, so it can't choose a map itself: CheckUVanimeFn has to run before it for the Map
    // values to hold a choice.
    virtual void WriteOffsets(Engine::Material& material, float ratio) const = 0;

    void OnEnable() override;
    void OnDisable() override { _clock.Stop(*this); }
    void OnUpdate() override;

    Engine::Asset<Engine::Material> _gotMaterial;
    PhaseClock _clock;
    bool _loops = false;
};

class CurveOffset1Map final : public CurveOffset {
public:
    MapType UserMapType = MapType::_MainTex;
    AnimeType UserAnimeType = AnimeType::Xaxis;
    Engine::Vec2 OffsetStart{0}, OffsetScale{1};
    Engine::Curve OffsetXaxisByTime, OffsetYaxisByTime;

    static void Describe(Engine::Type<CurveOffset1Map>& type);

private:
    // Choose takes both settings by value, so a later change to them reaches _mapNow only when
    // this runs again.
    void CheckUVanimeFn() override { _mapNow.Choose(UserMapType, UserAnimeType); }
    void WriteOffsets(Engine::Material& material, float ratio) const override;

    Map _mapNow;
};

class CurveOffset2Map final : public CurveOffset {
public:
    // By default both maps name the same texture, so a second texture moves only after one of them
    // is changed.
    MapType User1_MapType = MapType::_MainTex, User2_MapType = MapType::_MainTex;
    AnimeType User1_AnimeType = AnimeType::Xaxis, User2_AnimeType = AnimeType::Xaxis;
    Engine::Vec2 Offset1_Start{0}, Offset1_Scale{1}, Offset2_Start{0}, Offset2_Scale{1};
    Engine::Curve Offset1_XaxisByTime, Offset1_YaxisByTime, Offset2_XaxisByTime, Offset2_YaxisByTime;

    static void Describe(Engine::Type<CurveOffset2Map>& type);

private:
    void CheckUVanimeFn() override;
    void WriteOffsets(Engine::Material& material, float ratio) const override;

    Map _map1Now, _map2Now;
};

}  // namespace Tavro::TechArt

namespace Tavro::Art {

/// Scrolls a texture of the trail on its object at a constant rate.
class TrailUV final : public Engine::Component {
public:
    Engine::Vec2 uvAnimationRate{0};
    std::string textureName = "_MainTex";
    Engine::Vec2 uvOffset{0};

    static void Describe(Engine::Type<TrailUV>& type);

private:
    void OnStart() override;
    void OnUpdate() override;

    Engine::Ref<Engine::TrailRenderer> myFx;
    Engine::ValueId _tiling{0};
};

}  // namespace Tavro::Art
