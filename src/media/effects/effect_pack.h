#pragma once

#include <string>
#include <vector>

#include "engine/core/template.h"
#include "framework/config.h"

namespace Tavro::Framework::EffectSystem {

class EffectConfig : public Config<EffectConfig> {
public:
    static constexpr std::string_view Folder = "Framework";
    static constexpr char DefaultAnchor[] = "Root";

    /// The folders of the packs and of their templates.
    std::string FXPackPath = "FXPack", EffectPath = "Effect";
    /// The anchors that authors may choose from.
    std::vector<std::string> Anchors{DefaultAnchor};

    static void Describe(Engine::Type<EffectConfig>& type);
};

/// Effects and sounds that play together, each at its time and place.
class EffectPack : public Engine::Described {
public:
    struct Attribute {
        Engine::Asset<Engine::Template> Effect;
        std::string Audio;
        std::string Anchor = EffectConfig::DefaultAnchor;
        float DelayTime = 0;
        /// It follows its anchor, but for what is fixed.
        bool IsAttach = true;
        bool IsFixedTranslate = false, IsFixedRotation = false, IsFixedScale = false;
        Engine::Vec3 Offset{0};  // turned with the anchor

        // For the battle's camera; a player doesn't shake.
        float ShakeDuration = 0, ShakeDelayTime = 0;
        Engine::Vec3 ShakeStrength{0};
        int ShakeVibrato = 0;
        float ShakeRandomness = 90;
        bool ShakeFadeOut = true;
        bool ShakeIgnoreXAxis = false, ShakeIgnoreYAxis = false, ShakeIgnoreZAxis = false;

        friend bool operator==(const Attribute&, const Attribute&) = default;
        static void Describe(Engine::Type<Attribute>& type);
    };

    /// The last part of its path.
    std::string Name;
    float LifeTime = 1;
    /// It never ends by itself.
    bool IsLoop = false;
    bool IsFadeOut = false;
    std::vector<Attribute> Attributes;  // in the order of their delays

    /// The asset table's loader of packs.
    static Engine::Asset<EffectPack> Load(const std::string& path);

    static void Describe(Engine::Type<EffectPack>& type);
};

}  // namespace Tavro::Framework::EffectSystem
