/*
 * Poses a figure's bones over time to make its clips. Rehearse chooses by the way of travelling:
 * walkers get their gait from AddWalk, the others Idle and Move from GetAbout, and all get two
 * attacks and a roar. AddAttack turns the times of the blows into two amounts, how far the figure
 * is wound up and how far it has struck, and Strike turns these into bone movements for the kind
 * of blow. Time reaches the pose functions as a share of the clip, from 0 to 1, not in seconds.
 */
#include "tools/models/acting.h"

#include <algorithm>
#include <cmath>

namespace Tavro::Models {

namespace {

// A strike takes the 0.12 seconds before its blow lands; the way back takes at most 0.35.
constexpr float StrikeSeconds = 0.12f, RecoverSeconds = 0.35f;

void Flap(Pose& pose, float beat) {
    pose.Turn("ArmL", {0, 12 * beat, -34 * beat}).Turn("ArmR", {0, -12 * beat, 34 * beat});
}

/// Idle, or Move, of those who don't walk.
void GetAbout(Pose& pose, Travel travel, float t, bool moves) {
    const float beat = Wave(moves ? t : t * 2), hop = moves ? std::abs(Wave(t / 2)) : 0;
    if (!moves) Blink(pose, t, 0.4f);
    switch (travel) {
        case Travel::Flies:
            Flap(pose, Wave(t * (moves ? 2 : 6)));
            pose.Shift("Base", {0, 0.05f * beat, 0}).Turn("Body", {moves ? 14 : 0, 0, 3 * beat});
            break;
        case Travel::Swims:
            Flap(pose, 0.5f * beat);
            pose.Turn("Body", {(moves ? 8 : 2) * beat, 0, 0}).Turn("Tail", {-18 * beat, 0, 0});
            pose.Shift("Base", {0, 0.14f * hop, 0}).Scale("Prop", Stretched(1 + 0.2f * beat));
            break;
        // A whole turn for each clip, so the end meets the start when it is repeated.
        case Travel::Rolls: pose.Turn("Body", {moves ? 360 * t : 8 * beat, 0, 0}); break;
        case Travel::Stands:
            pose.Turn("Head", {4 * Wave(t, 0.2f), 0, 5 * Wave(t)}).Turn("Tail", {0, 0, 24 * beat});
            pose.Turn("Prop", {0, 0, -360 * t}).Scale("Body", Stretched(1 + 0.012f * beat));
            break;
        // Rehearse gives walkers to AddWalk and doesn't send them here.
        case Travel::Walks: break;
    }
}

/// `back` is how far the figure has wound up, `hit` how far it has struck; `number` counts the blows of an attack.
void Strike(Pose& pose, Blow blow, float back, float hit, size_t number) {
    // The left arm mirrors the right: the turn about x stays, those about y and z change sign.
    const auto arms = [&](const Vec3& right) { pose.Turn("ArmR", right).Turn("ArmL", right * Vec3(1, -1, -1)); };
    // For lean(12, 16, 28), a full wind-up tilts the body by -12 and twists it by 28; a full
    // strike tilts it by 16 and twists it by -28.
    const auto lean = [&](float backwards, float forwards, float twist = 0) {
        pose.Turn("Body", {forwards * hit - backwards * back, twist * (back - hit), 0});
    };
    switch (blow) {
        case Blow::Swing:
            pose.Turn("ArmR", {-105 * back + 20 * hit, 0, 20 * back}).Turn("HandR", {30 * back + 50 * hit, 0, 0});
            pose.Shift("ArmR", {0, 0.08f * hit, 0.14f * hit});
            lean(12, 16, 28);
            break;
        case Blow::Thrust:
            pose.Turn("ArmR", {25 * back - 60 * hit, 0, 0}).Turn("HandR", {45 * back + 130 * hit, 0, 0});
            pose.Turn("LegR", {-35 * hit, 0, 0}).Turn("LegL", {25 * hit, 0, 0});
            lean(6, 14, 30);
            break;
        case Blow::Smash:
            arms({-130 * back - 40 * hit, -20 * hit, 0});
            pose.Turn("HandR", {90 * hit, 0, 0}).Turn("HandL", {90 * hit, 0, 0});
            pose.Scale("Base", Stretched(1 + 0.1f * back - 0.12f * hit));
            lean(14, 18);
            break;
        case Blow::Cast:
            arms({-30 * back - 70 * hit, 0, 55 * back});
            pose.Shift("Base", {0, 0.08f * back, 0}).Scale("Prop", Vec3(1 + 0.5f * hit));
            lean(10, 10);
            break;
        case Blow::Breath:
            pose.Scale("Head", Vec3(1 + 0.16f * back)).Turn("Head", {-16 * back + 8 * hit, 0, 0});
            // The bone is at 0.3 of its size when fully wound up and at 2.1 when fully struck.
            pose.Scale("Prop", Vec3(1 - 0.7f * back + 1.1f * hit));
            lean(14, 12);
            break;
        case Blow::Shot:
            // The prop shrinks to a hundredth at the full strike, so it all but vanishes without a
            // scale of 0, and grows back as `hit` falls.
            pose.Shift("ArmR", {0, 0, -0.2f * back})
                .Turn("ArmR", {0, 50 * hit, 0})
                .Scale("Prop", Vec3(1 - 0.99f * hit));
            lean(10, 6, 10);
            break;
        case Blow::Claws:
            // The first blow is the right arm's, the second the left's with the twist reversed;
            // from the third on the head strikes.
            if (number < 2) {
                const float side = number == 0 ? 1 : -1;
                pose.Turn(number == 0 ? "ArmR" : "ArmL", {-120 * back - 60 * hit, -35 * side * hit, 0});
                lean(8, 12, 26 * side);
            } else {
                pose.Turn("Head", {-24 * back + 22 * hit, 0, 0});
                lean(8, 26);
            }
            break;
        case Blow::Twirl:
            pose.Turn("LegR", {-85 * hit, 0, 0}).Turn("ArmR", {-40 * hit, 0, 50 * back});
            // Blows alternate in direction, so a second one turns back the other way.
            pose.Turn("Base", {0, (number % 2 == 0 ? 1.0f : -1.0f) * (70 * back - 35 * hit), 0});
            break;
        case Blow::Bump:
            pose.Shift("Base", {0, 0.16f * back, 0.12f * hit}).Turn("Tail", {35 * back - 20 * hit, 0, 0});
            pose.Scale("Base", Stretched(1 + 0.1f * back - 0.14f * hit));
            lean(22, 24);
            break;
        case Blow::Swell:
            arms({0, 0, 60 * hit});
            pose.Scale("Base", Stretched(1 - 0.2f * back) * (1 + 0.2f * hit)).Scale("Prop", Vec3(1 + 0.9f * hit));
            break;
        case Blow::Peal: pose.Turn("Head", {34 * back - 42 * hit, 0, 0}).Turn("Tail", {0, 0, 30 * (hit - back)}); break;
    }
}

void AddAttack(Figure& figure, const std::string& name, Travel travel, Blow blow, const Attack& attack) {
    // The pose function refers to the parameters of this method, so it may be used only while Clip
    // runs.
    figure.Clip(name, attack.Period, [&](float t, Pose& pose) {
        const float now = t * attack.Period;
        if (travel == Travel::Flies) Flap(pose, Wave(t * 3));
        // Every blow adds to the same pose, but its amounts are 0 outside its own stretch of time.
        // For a period of 0.8 and a blow at 0.3, the figure winds up until 0.18, strikes until 0.3
        // and is back at rest at 0.65.
        for (size_t i = 0; i < attack.Blows.size(); ++i) {
            const float lands = attack.Blows[i], starts = lands - StrikeSeconds;
            // Recovery must be over before the next blow lands: with blows at 0.3 and 0.6, the
            // first is done at 0.54 instead of 0.65.
            const float free = i + 1 < attack.Blows.size() ? attack.Blows[i + 1] - StrikeSeconds / 2 : attack.Period;
            const float struck = Ramp(now, starts, lands);
            // The wind-up starts when the previous blow lands and fades as the strike takes over,
            // so the two amounts cross without a jump.
            const float back = Ramp(now, i == 0 ? 0 : attack.Blows[i - 1], starts) * (1 - struck);
            const float hit = struck * (1 - Ramp(now, lands, std::min(free, lands + RecoverSeconds)));
            Strike(pose, blow, back, hit, i);
            // What stands keeps its base in place and pushes only the head forward.
            pose.Shift(travel == Travel::Stands ? "Head" : "Base", {0, 0, 0.12f * hit - 0.05f * back});
        }
    });
}

}  // namespace

void Rehearse(Figure& figure, const Acting& acting, std::span<const Attack> attacks) {
    AddCommonClips(figure);
    if (acting.Travels == Travel::Walks) {
        AddWalk(figure, acting.Walk);
    } else {
        const bool stands = acting.Travels == Travel::Stands;
        figure.Clip("Idle", acting.Walk.Idle, [&](float t, Pose& pose) { GetAbout(pose, acting.Travels, t, false); });
        // Those that stand get their idle motion as Move too, with its length.
        figure.Clip("Move", stands ? acting.Walk.Idle : acting.Walk.Step,
                    [&](float t, Pose& pose) { GetAbout(pose, acting.Travels, t, !stands); });
        if (stands) AddAttack(figure, "Skill", acting.Travels, acting.First, {0.8f, {0.3f}});
    }
    // A unit without attacks gets the default one. With a single attack, front and back are the
    // same, so both clips share its timing and differ only by the kind of blow.
    AddAttack(figure, "Attack", acting.Travels, acting.First, attacks.empty() ? Attack() : attacks.front());
    AddAttack(figure, "Attack2", acting.Travels, acting.Second, attacks.empty() ? Attack() : attacks.back());
    figure.Clip("Roar", 0.8f, [](float t, Pose& pose) {
        // Rises over the first quarter and falls over the last: of the 0.8 seconds, it is full
        // from 0.2 to 0.6.
        const float loud = Ramp(t, 0, 0.25f) * (1 - Ramp(t, 0.75f, 1));
        pose.Turn("ArmL", {0, 0, -80 * loud}).Turn("ArmR", {0, 0, 80 * loud});
        pose.Turn("Head", {-16 * loud, 10 * loud * Wave(t * 4), 0}).Scale("Base", Stretched(1 + 0.12f * loud));
    });
}

}  // namespace Tavro::Models
