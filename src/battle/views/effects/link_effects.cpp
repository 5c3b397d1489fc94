/*
 * Plays beams between two places or two anchors, with an effect at each end. The factory loads the
 * beam's record first and starts a routine for the beam in the callback. That routine plays the
 * pack, waits until it really plays, fits its lines to the distance and puts the authored points
 * back at the end. Attached beams repeat the fitting frame by frame, and are governed by a set of
 * pairs shared across the game: taking a pair out ends its beam.
 */
#include "battle/views/effects/link_effects.h"

#include <algorithm>
#include <set>

#include "battle/views/effects/asset_or_none.h"
#include "battle/views/effects/effects_factory.h"
#include "engine/core/type_registry.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::EffectSystem {

using Engine::Ref;
using Engine::Routine;
using Engine::SceneObject;
using Engine::Vec3;
using Framework::DebugLogger;

namespace {

/// The lines of one beam, each with the points that it was drawn with.
class FXLinkInfo {
public:
    void FindLineRenderer(SceneObject& node) {
        // Attached beams call this every frame. Reading the points again would take the stretched
        // ones for the authored ones.
        if (!_linkInfos.empty()) return;
        for (auto* line : node.GetAllInChildren<Engine::LineRenderer>(/*includeInactive=*/true))
            _linkInfos.push_back({line, line->Points});
    }

    void RefreshAllPositions(const Vec3& from, const Vec3& to) const {
        for (const auto& [line, authored] : _linkInfos) {
            // A line with fewer than two points, or whose ends coincide, has no length to scale
            // by; the zero keeps it out of the division below.
            const float span = authored.size() < 2 ? 0 : glm::distance(authored.front(), authored.back());
            if (!line || span == 0) continue;
            for (size_t i = 0; i < std::min(line->Points.size(), authored.size()); ++i)
                line->Points[i] = authored[i] * (glm::distance(from, to) / span);
        }
    }

    // The effects are pooled, so the same renderers can serve a later beam, which would take
    // stretched points for the authored ones.
    void Reset() const {
        for (const auto& [line, authored] : _linkInfos) {
            if (line) line->Points = authored;
        }
    }

private:
    struct Line {
        Ref<Engine::LineRenderer> Renderer;
        std::vector<Vec3> Authored;
    };
    std::vector<Line> _linkInfos;
};

/// A beam between two places: it is fitted once.
class LinkInfoPack : public Foundation::Tracked {
public:
    LinkInfoPack(const Vec3& from, const Vec3& to) : _from(from), _to(to) {}
    virtual ~LinkInfoPack() = default;

    /// Plays the beam's pack, and sees it through its life.
    static Routine PlayLinkEffectFlow(std::shared_ptr<LinkInfoPack> link, std::string name, float scale, float speed) {
        // The routine holds the link by shared pointer, which keeps it alive through all the waits
        // below.
        link->_effectUID = EffectsFactory::PlayEffect(link->_from, link->Direction(), name, scale, speed);
        link->OnStartLink();
        // The lines can be searched only once the pack has come and plays. If the player goes
        // before that, this loop ends and so do the steps after it.
        while (link->Player() && !link->IsReady())
            co_await Engine::NextFrame();
        // A fixed beam is fitted here and then waits out its pack in the next loop. An attached
        // one stays in this call until it ends.
        if (link->Player()) co_await link->OnUpdateLink();
        while (link->IsReady())
            co_await Engine::NextFrame();
        link->_lines.Reset();
    }

protected:
    virtual void OnStartLink() {}
    // Needs a living player; both callers check for one just before. The wait for a frame at the
    // end also paces the loop of the attached beam.
    virtual Routine OnUpdateLink() {
        _lines.FindLineRenderer(Player()->Object());
        _lines.RefreshAllPositions(_from, _to);
        co_await Engine::NextFrame();
    }

    EffectsFactory::EffectPlayer* Player() const { return EffectsFactory::TryGetEffectPlayer(_effectUID); }
    bool IsReady() const { return Player() && Player()->IsPlaying(); }
    Engine::Quat Direction() const { return Engine::LookRotation(_to - _from); }

    Vec3 _from, _to;
    int32_t _effectUID = EffectsFactory::EmptyUID;

private:
    FXLinkInfo _lines;
};

/// The identity numbers of a source and its target.
using LinkedPair = std::pair<int, int>;

// The order counts: a beam from A to B and one from B to A are two different pairs.
std::set<LinkedPair>& AttachedPairs() {
    struct Cache {
        std::set<LinkedPair> Pairs;
    };
    return Engine::Game::Current().System<Cache>().Pairs;
}

struct LinkEnd {
    Ref<IFXAnchor> Object;
    Ref<SceneObject> Node;

    bool IsReady() const { return Object && Node && Object->IsReady(); }
    std::string Name() const { return Object ? Object->AnchorObject().Name() : "null"; }
};

/// A beam that follows two anchors for as long as their pair is on record.
class AttachLinkInfoPack final : public LinkInfoPack {
public:
    // Both nodes and objects must exist here, as they are read at once; PlayLinkEffect checks the
    // nodes first.
    AttachLinkInfoPack(const LinkEnd& source, const LinkEnd& target)
        : LinkInfoPack(source.Node->Position(), target.Node->Position()),
          _source(source),
          _target(target),
          _pair(source.Object->AnchorObject().InstanceId(), target.Object->AnchorObject().InstanceId()) {}

private:
    // This doesn't stop the effect itself. The loop in OnUpdateLink finds the pair missing on its
    // next round and cleans up.
    void StopLinkEffect(SceneObject&) { AttachedPairs().erase(_pair); }

    void OnStartLink() override {
        _source.Object->OnInterruptEffectEvent().Add(this, &AttachLinkInfoPack::StopLinkEffect);
    }

    Routine OnUpdateLink() override {
        AttachedPairs().insert(_pair);
        while (AttachedPairs().contains(_pair) && Player()) {
            // Covers an anchor or node that was destroyed as well as one that says it isn't ready.
            if (!_source.IsReady() || !_target.IsReady()) {
                DebugLogger::LogError(
                    "[LinkEffectsFactory.OnUpdateAttachLink] Force Stop Link Effect! From: {0}, To: {1}.",
                    _source.Name(), _target.Name());
                break;
            }
            // Both ends are refreshed first, since the direction and the fitting are worked out
            // from them.
            _from = _source.Node->Position();
            _to = _target.Node->Position();
            Player()->SetPosition(_from);
            Player()->SetRotation(Direction());
            co_await LinkInfoPack::OnUpdateLink();
        }
        // Every way out of the loop comes through here. Erasing a missing pair or stopping a
        // stopped effect does nothing, and once the uid is gone the flow goes straight on to
        // Reset.
        AttachedPairs().erase(_pair);
        EffectsFactory::StopEffect(_effectUID);
    }

    LinkEnd _source, _target;
    LinkedPair _pair;
};

void StartLinkFlow(std::shared_ptr<LinkInfoPack> link, const std::string& name, float scale, float speed) {
    Framework::SingletonHost::StartRoutine(LinkInfoPack::PlayLinkEffectFlow(std::move(link), name, scale, speed));
}

}  // namespace

void FXLinkData::Describe(Engine::Type<FXLinkData>& type) {
    type.Fields(TAVRO_MEMBERS(FXLinkData, FromAnchor, ToAnchor, IsAttach));
}

void LinkEffectsFactory::LoadFXLink(const std::string& path,
                                    Foundation::Handler<void(Engine::Asset<FXLinkData>)> onLoaded) {
    // As with packs, an empty path means no callback, and a missing record arrives as an empty
    // asset.
    if (path.empty()) return DebugLogger::LogError("[LinkEffectsFactory.LoadFXLink] Path is Null or Empty.");
    Framework::SingletonHost::StartRoutine(LoadAssetOrNone<FXLinkData>(path, std::move(onLoaded)));
}

bool LinkEffectsFactory::CheckExistAttachLinkEffect(const SceneObject& from, const SceneObject& to) {
    return AttachedPairs().contains({from.InstanceId(), to.InstanceId()});
}

void LinkEffectsFactory::PlayLinkEffect(const Vec3& from, const Vec3& to, const LinkEffectData& effectData,
                                        float effectScale, float effectSpeed) {
    if (effectData.EffectLink.empty()) return;
    // Captured by value, because the record may arrive after the caller has returned. Nothing is
    // read from it here, so the beam plays even if the record is missing.
    const auto play = [=](Engine::Asset<FXLinkData>) {
        const Engine::Quat direction = Engine::LookRotation(to - from);
        EffectsFactory::PlayEffect(from, direction, effectData.EffectStart, effectScale, effectSpeed);
        StartLinkFlow(std::make_shared<LinkInfoPack>(from, to), effectData.EffectLink, effectScale, effectSpeed);
        EffectsFactory::PlayEffect(to, direction, effectData.EffectEnd, effectScale, effectSpeed);
    };
    LoadFXLink(EffectsConfig::Instance().GetPath(effectData.EffectLink, EffectType::FXLink), play);
}

void LinkEffectsFactory::PlayLinkEffect(IFXAnchor& fromObject, IFXAnchor& toObject, const LinkEffectData& effectData,
                                        float effectScale, float effectSpeed) {
    if (effectData.EffectLink.empty()) return;
    // The anchors are held as references that can turn null, since either may be destroyed while
    // the record loads. FindAnchorNode then gives null, and nothing is played.
    const auto play = [=, from = Ref<IFXAnchor>(&fromObject),
                       to = Ref<IFXAnchor>(&toObject)](Engine::Asset<FXLinkData> link) {
        if (!link) return;
        constexpr std::string_view asker = "LinkEffectsFactory.PlayLinkEffect";
        const LinkEnd source{from, FindAnchorNode(from.Get(), link->FromAnchor, asker)};
        const LinkEnd target{to, FindAnchorNode(to.Get(), link->ToAnchor, asker)};
        if (!source.Node || !target.Node) return;

        EffectsFactory::PlayEffect(from->AnchorObject(), effectData.EffectStart, effectScale, effectSpeed);
        if (!link->IsAttach) {
            // A beam that isn't attached takes the positions of this moment and doesn't follow the
            // anchors. If an attached pair is already on record, no second beam starts, but the
            // effects at both ends still play.
            StartLinkFlow(std::make_shared<LinkInfoPack>(source.Node->Position(), target.Node->Position()),
                          effectData.EffectLink, effectScale, effectSpeed);
        } else if (!CheckExistAttachLinkEffect(from->AnchorObject(), to->AnchorObject())) {
            StartLinkFlow(std::make_shared<AttachLinkInfoPack>(source, target), effectData.EffectLink, effectScale,
                          effectSpeed);
        }
        EffectsFactory::PlayEffect(to->AnchorObject(), effectData.EffectEnd, effectScale, effectSpeed);
    };
    LoadFXLink(EffectsConfig::Instance().GetPath(effectData.EffectLink, EffectType::FXLink), play);
}

}  // namespace Tavro::Gameplay::EffectSystem
