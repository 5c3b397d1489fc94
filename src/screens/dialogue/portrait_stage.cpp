/*
 * Shows, hides and moves character portraits on a stage. A Portrait command finds its stage and
 * hands over its options and continuation; the stage picks Show or Hide, tweens the character's
 * holder and calls back at once or after a timed wait. PortraitPro takes the same path first and
 * then tweens the picture inside the holder, so both sets of tweens can run together.
 */
#include "screens/dialogue/portrait_stage.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/canvas_image.h"
#include "engine/core/game.h"
#include "engine/core/type_registry.h"
#include "screens/dialogue/say_dialog.h"

namespace Tavro::Gameplay::Dialogue {

using Engine::CanvasGroup;
using Engine::Rectangle;
using Engine::Vec2;
using Engine::Vec3;

namespace {

Vec2 ShiftOf(const PortraitOptions& options) {
    if (!options.ShiftIntoPlace || options.Offset == PositionOffset::None) return Vec2(0);
    // Offset gives the sign and ShiftOffset.x just the distance: (-200, 5) becomes (200, 5) with
    // OffsetRight and stays (-200, 5) with OffsetLeft.
    return {std::abs(options.ShiftOffset.x) * (options.Offset == PositionOffset::OffsetLeft ? -1.0f : 1.0f),
            options.ShiftOffset.y};
}

void FadeAndMove(Rectangle& portrait, float alpha, const Vec2& place, const PortraitOptions& options) {
    auto& group = *portrait.Object().Get<CanvasGroup>();
    // An earlier show or hide may still be running on either target and would pull against the new
    // tweens. The holder must carry a CanvasGroup, as those made by PortraitOf do.
    Engine::KillTweens(group);
    Engine::KillTweens(portrait);
    Engine::TweenTo(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, alpha, {options.FadeDuration});
    Engine::TweenTo(portrait, &Rectangle::Position, &Rectangle::SetPosition, place, {options.MoveDuration});
}

}  // namespace

void PortraitOptions::Describe(Engine::Type<PortraitOptions>& type) {
    using Self = PortraitOptions;
    type.Fields(TAVRO_MEMBERS(Self, Character, ReplacedCharacter, Portrait, Display, Offset, FromPosition, ToPosition,
                              Facing, UseDefaultSettings, FadeDuration, MoveDuration, ShiftOffset, Move, ShiftIntoPlace,
                              WaitUntilFinished));
}

// --- The stage ---

void Stage::RunPortraitCommand(PortraitOptions options, Foundation::Handler<void()> onComplete) {
    if (!options.Character) return onComplete.Notify();
    // The options came by value, so the stage's defaults don't end up in the command's own fields.
    if (options.UseDefaultSettings) {
        options.FadeDuration = _fadeDuration;
        options.MoveDuration = _moveDuration;
        options.ShiftOffset = _shiftOffset;
    }
    switch (options.Display) {
        case DisplayType::Replace:
            if (options.ReplacedCharacter) Hide(options, *options.ReplacedCharacter);
            [[fallthrough]];
        case DisplayType::Show: Show(options); break;
        case DisplayType::Hide: Hide(options, *options.Character); break;
        case DisplayType::MoveToFront:
            PortraitOf(*options.Character).Object().SetSiblingIndex(static_cast<int>(Object().ChildCount()));
            break;
        case DisplayType::None: break;
    }
    if (!options.WaitUntilFinished) return onComplete.Notify();
    // Without Move or ShiftIntoPlace the move tween covers no distance, so its time doesn't count:
    // with the stage's initial 0.25 and 0.35 the wait is then 0.25 seconds, otherwise 0.35.
    const float moving = options.Move || options.ShiftIntoPlace ? options.MoveDuration : 0;
    // A tween that changes nothing serves as the timer. It keeps a copy of onComplete, since the
    // parameter is gone by the time it ends.
    Engine::StartTween(
        this, {.Seconds = std::max(options.FadeDuration, moving), .OnComplete = [onComplete] { onComplete.Notify(); }},
        [](float) {});
}

// The stage moves, fades and turns a holder, which leaves the picture in it to the tweens of commands.
Rectangle& Stage::PortraitOf(Character& character) {
    // A character keeps its picture, so the holder is built once and later found as the picture's
    // parent.
    if (character.PortraitImage) return Rectangle::Of(*character.PortraitImage->Object().Parent());
    auto* holder = Engine::SceneObject::Create(character.Object().Name() + "Portrait", &Object());
    Rectangle& place = Rectangle::Of(*holder);
    // Clear to begin with, which is how Show tells that the character isn't on stage yet.
    holder->AddComponent<CanvasGroup>()->SetAlpha(0);
    auto* picture = Engine::SceneObject::Create("Picture", holder);
    Rectangle::Of(*picture).SetAnchors(Vec2(0), Vec2(1));
    Rectangle::Of(*picture).SetSizeDelta(Vec2(0));
    character.PortraitImage = picture->AddComponent<Engine::CanvasImage>();
    character.PortraitImage->SetKeepsAspect(true);
    character.PortraitImage->SetEnabled(false);
    return place;
}

void Stage::Show(const PortraitOptions& options) {
    Rectangle& portrait = PortraitOf(*options.Character);
    // Alpha is also above 0 during a fade-out, so a character shown again then, without a
    // ToPosition, stays where it is instead of going to the default place.
    const bool isOnStage = portrait.Object().Get<CanvasGroup>()->Alpha() > 0;
    if (options.Portrait) {
        options.Character->PortraitImage->SetSprite(options.Portrait);
        options.Character->PortraitImage->SetEnabled(true);
    }
    if (options.Facing != FacingDirection::None)
        portrait.Object().SetLocalScale({options.Facing == FacingDirection::Left ? -1 : 1, 1, 1});

    const Rectangle* to = options.ToPosition ? options.ToPosition.Get()
                          : isOnStage        ? &portrait
                                             : _defaultPosition.Get();
    if (!to) to = &portrait;
    // The target may be the portrait itself, so place and start are read before anything below
    // moves it. For a place at x 100 and a shift of -200, the portrait starts at -100 and slides
    // to 100. Move overrides the shift.
    const Vec2 place = to->Position();
    Vec2 start = place + ShiftOf(options);
    if (options.Move) start = options.FromPosition ? options.FromPosition->Position() : portrait.Position();
    portrait.SetAnchors(to->AnchorMin(), to->AnchorMax());
    portrait.SetPivot(to->Pivot());
    portrait.SetSizeDelta(to->SizeDelta());
    portrait.SetPosition(start);
    FadeAndMove(portrait, 1, place, options);
}

void Stage::Hide(const PortraitOptions& options, Character& character) {
    Rectangle& portrait = PortraitOf(character);
    // In a Replace, ToPosition belongs to the character that comes, so the one that leaves fades
    // where it is, or along its shift.
    const bool walksOff = options.Move && options.ToPosition && options.Display == DisplayType::Hide;
    FadeAndMove(portrait, 0, walksOff ? options.ToPosition->Position() : portrait.Position() + ShiftOf(options),
                options);
}

void Stage::Describe(Engine::Type<Stage>& type) {
    type.Fields(TAVRO_MEMBERS(Stage, _defaultPosition, _shiftOffset, _fadeDuration, _moveDuration));
}

// --- The commands ---

bool Portrait::HasWork() {
    if (!Stage) Stage = Engine::Game::Current().Scenes.FindFirst<Dialogue::Stage>();
    return Stage && Options.Display != DisplayType::None;
}

void Portrait::RunOnStage(const PortraitOptions& options) {
    if (!HasWork()) return ContinueBlock();
    Stage->RunPortraitCommand(options, Continuation());
}

void Portrait::Describe(Engine::Type<Portrait>& type) { type.Fields(TAVRO_MEMBERS(Portrait, Stage, Options)); }

Engine::Asset<Engine::Sprite> PortraitPro::GetVarSprite() const {
    const Variable* variable = GetFlowchart().FindVariable(SpriteVarName, VariableKind::Sprite);
    // Without the variable this is null, and Show then keeps the present picture.
    return variable ? variable->Sprite : nullptr;
}

void PortraitPro::OnEnter() {
    PortraitOptions options = Options;
    if (UseVarSprite) options.Portrait = GetVarSprite();
    // Must come before Animate, which needs the picture that the stage makes. Even if this
    // continues the block at once, Advance is still inside this OnEnter, so the next command is
    // entered after the tweens have been started.
    RunOnStage(options);
    if (HasWork() && options.Character && options.Character->PortraitImage) Animate();
}

void PortraitPro::Animate() {
    Engine::CanvasImage& image = *Options.Character->PortraitImage;
    Engine::SceneObject* target = &image.Object();
    if (UseShakePosition) {
        // Offsets are added to the position at the start, not to the present one, so swings don't
        // add up: from 10, offsets of 3 and -3 give 13 and 7.
        Engine::Shake(
            target, {ShakePosDuration, ShakeVector, ShakePosCount, ShakePosRandomSeed, ShakePosFadeOut},
            [target, rest = target->LocalPosition()](const Vec3& by) { target->SetLocalPosition(rest + by); });
    }
    if (UseColorAnime)
        Engine::TweenTo(image, &Engine::Graphic::Colour, &Engine::Graphic::SetColour, AnimeToColor, {ColorDuration});

    // UserEulerRotation is the angle to reach for Target and the strength of the swings for Shake;
    // UserScaleVector below has the same two uses.
    if (RotateAnimeType == AnimeType::Target)
        Engine::TweenLocalRotation(*target, UserEulerRotation, {RotationDuration});
    if (RotateAnimeType == AnimeType::Shake) {
        Engine::Shake(target, {RotationDuration, UserEulerRotation, ShakeRotCount, ShakeRotRandomSeed, ShakeRotFadeOut},
                      [target, rest = target->LocalEuler()](const Vec3& by) { target->SetLocalEuler(rest + by); });
    }
    if (ScaleAnimeType == AnimeType::Target) Engine::TweenLocalScale(*target, UserScaleVector, {ScaleDuration});
    if (ScaleAnimeType == AnimeType::Shake) {
        Engine::Shake(target,
                      {ScaleDuration, UserScaleVector, ShakeScaleCount, ShakeScaleRandomSeed, ShakeScaleFadeOut},
                      [target, rest = target->LocalScale()](const Vec3& by) { target->SetLocalScale(rest + by); });
    }
}

void PortraitPro::Describe(Engine::Type<PortraitPro>& type) {
    using Self = PortraitPro;
    type.Inherit<Portrait>();
    type.Fields(TAVRO_MEMBERS(Self, UseVarSprite, SpriteVarName, UseShakePosition, ShakePosDuration, ShakePosCount,
                              ShakePosRandomSeed, ShakePosFadeOut, ShakeVector, UseColorAnime, ColorDuration,
                              AnimeToColor, RotateAnimeType, RotationDuration, ShakeRotCount, ShakeRotRandomSeed,
                              ShakeRotFadeOut, UserEulerRotation, ScaleAnimeType, ScaleDuration, ShakeScaleCount,
                              ShakeScaleRandomSeed, ShakeScaleFadeOut, UserScaleVector));
}

}  // namespace Tavro::Gameplay::Dialogue
