#pragma once

#include "engine/canvas/rectangle.h"
#include "screens/dialogue/flowchart.h"

namespace Tavro::Gameplay::Dialogue {

class Character;

TAVRO_ENUM(DisplayType, uint8_t, None, Show, Hide, Replace, MoveToFront)
TAVRO_ENUM(FacingDirection, uint8_t, None, Left, Right)
/// On which side of its place a portrait that shifts begins or ends.
TAVRO_ENUM(PositionOffset, uint8_t, None, OffsetLeft, OffsetRight)

/// What is to happen to a character's portrait. Positions are rectangles of the stage.
struct PortraitOptions {
    Engine::Ref<Dialogue::Character> Character, ReplacedCharacter;
    Engine::Asset<Engine::Sprite> Portrait;  ///< none keeps the one that it has
    DisplayType Display = DisplayType::None;
    PositionOffset Offset = PositionOffset::None;
    Engine::Ref<Engine::Rectangle> FromPosition, ToPosition;
    FacingDirection Facing = FacingDirection::None;
    bool UseDefaultSettings = true;  ///< the stage's, in place of the next three
    float FadeDuration = 0.5f, MoveDuration = 1;
    Engine::Vec2 ShiftOffset{0};
    bool Move = false;  ///< from FromPosition, or from where it stands
    bool ShiftIntoPlace = false;
    bool WaitUntilFinished = false;

    static void Describe(Engine::Type<PortraitOptions>& type);
};

/// Shows the portraits of characters, as pictures below its own rectangle.
class Stage : public Engine::Component {
public:
    /// Calls back at once, or with WaitUntilFinished when fading and moving are over.
    void RunPortraitCommand(PortraitOptions options, Foundation::Handler<void()> onComplete);

    static void Describe(Engine::Type<Stage>& type);

private:
    Engine::Rectangle& PortraitOf(Character& character);
    void Show(const PortraitOptions& options);
    void Hide(const PortraitOptions& options, Character& character);

    Engine::Ref<Engine::Rectangle> _defaultPosition;
    float _fadeDuration = 0.25f, _moveDuration = 0.35f;
    Engine::Vec2 _shiftOffset{200, 0};
};

/// Has a stage show, hide or move a portrait.
class Portrait : public Command {
public:
    Engine::Ref<Dialogue::Stage> Stage;  ///< else the first of the open scenes
    PortraitOptions Options;

    void OnEnter() override { RunOnStage(Options); }
    static void Describe(Engine::Type<Portrait>& type);

protected:
    /// Finds it if need be. Without one, or without anything to display, there is nothing to do.
    bool HasWork();
    void RunOnStage(const PortraitOptions& options);
};

TAVRO_ENUM(AnimeType, int32_t, Off = 0, Shake = 1, Target = 3)

/// The same with a picture from a variable, and with tweens of the portrait, which the block doesn't wait for.
class PortraitPro : public Portrait {
public:
    bool UseVarSprite = false;
    std::string SpriteVarName = "Var";

    // Of each shake, the count is its swings a second and the seed the degrees by which one may leave its line.
    bool UseShakePosition = false;
    float ShakePosDuration = 1;
    int ShakePosCount = 10;
    float ShakePosRandomSeed = 90;
    bool ShakePosFadeOut = false;
    Engine::Vec3 ShakeVector{1};

    bool UseColorAnime = false;
    float ColorDuration = 1;
    Engine::Colour AnimeToColor{1};

    AnimeType RotateAnimeType = AnimeType::Off;
    float RotationDuration = 1;
    int ShakeRotCount = 10;
    float ShakeRotRandomSeed = 90;
    bool ShakeRotFadeOut = false;
    Engine::Vec3 UserEulerRotation{0};

    AnimeType ScaleAnimeType = AnimeType::Off;
    float ScaleDuration = 1;
    int ShakeScaleCount = 10;
    float ShakeScaleRandomSeed = 90;
    bool ShakeScaleFadeOut = false;
    Engine::Vec3 UserScaleVector{1};

    void OnEnter() override;
    /// None when the variable is missing or holds no sprite.
    Engine::Asset<Engine::Sprite> GetVarSprite() const;

    static void Describe(Engine::Type<PortraitPro>& type);

private:
    void Animate();
};

}  // namespace Tavro::Gameplay::Dialogue
