/*
 * Checks that visible texts fit their places and draws frames to PNG files. The game normally runs
 * on a back-end that draws nothing; for a picture a real one is put in for a single frame and then
 * taken out again. The checks change the current language, and for whole screens the size too, let
 * the game run so that layouts follow, collect the problems, and put back what they changed.
 */
#include "support/screenshots.h"

#include <array>
#include <cstdlib>

#include "engine/canvas/input_field.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "engine/text/localisation.h"
#include "foundation/format.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {

namespace {

// The order matters: ScreenshotScreen draws each language in the shape that has the same position
// in its own list.
constexpr std::array Languages = {"English", "Chinese (Traditional)", "Japanese"};

// One group with an alpha of exactly 0, on the object or anywhere above it, is enough; a text that
// is merely faint is still checked.
bool IsFadedOut(const SceneObject& object) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        if (const auto* group = at->Get<CanvasGroup>(); group && group->Alpha() == 0) return true;
    }
    return false;
}

/// Lends a back-end that goes on when this one is taken away.
class LentBackend final : public Backend {
public:
    // The render system owns and destroys this wrapper, while the back-end behind it is only
    // referred to and has to live longer.
    explicit LentBackend(Backend& owned) : _owned(owned) {}
    glm::ivec2 Size() const override { return _owned.Size(); }
    void WarmUp(const Shader& shader) override { _owned.WarmUp(shader); }
    bool Supports(const Shader& shader) override { return _owned.Supports(shader); }
    void Begin(const DrawTarget& target) override { _owned.Begin(target); }
    void Draw(const DrawCall& call) override { _owned.Draw(call); }
    void Copy(const DrawTarget& from, const Texture& to) override { _owned.Copy(from, to); }
    void Present() override { _owned.Present(); }
    Image Read(const Texture* target) override { return _owned.Read(target); }

private:
    Backend& _owned;
};

/// One for all screenshots of a game, so that the next finds its textures uploaded and its shaders compiled.
struct Darkroom {
    std::unique_ptr<Backend> Screen = OpenOffscreen();
};

}  // namespace

Image Screenshot(HeadlessGame& game, const std::string& name) {
    auto& render = RenderSystem::Current();
    const glm::ivec2 size = render.Size();
    Backend& backend = *game.Game.System<Darkroom>().Screen;
    // The back-end is kept between screenshots, so it may still have the size of an earlier one.
    backend.SetSize(size);
    render.SetBackend(std::make_unique<LentBackend>(backend));
    game.Frame();
    // The picture has to be taken before the real back-end is replaced below.
    Image screen = render.Capture();
    EXPECT_TRUE(screen.WritePng(BinaryDir() / "screenshots" / (name + ".png")));
    render.SetBackend(std::make_unique<NullBackend>(size));
    return screen;
}

void ScreenshotScreen(HeadlessGame& game, const std::string& name, const std::function<void()>& repaint) {
    const std::array<glm::ivec2, 3> shapes{{{720, 1280}, {720, 1600}, {960, 1280}}};
    // The variable only has to exist; its value isn't looked at.
    const bool drawsAll = std::getenv("TAVRO_ALL_SCREENSHOTS") != nullptr;
    auto& render = RenderSystem::Current();
    auto& texts = Localisation::Current();
    const glm::ivec2 sizeBefore = render.Size();
    // A copy, because the current language changes several times before this is needed.
    const std::string languageBefore = texts.CurrentLanguage().Name;
    const auto speak = [&](const std::string& language) {
        texts.SetLanguage(language);
        if (repaint) repaint();
    };
    const auto reshape = [&](glm::ivec2 size) {
        render.SetBackend(std::make_unique<NullBackend>(size));
        game.Frame(2);  // layouts follow, and glyphs come to rest at their new size
    };

    size_t turn = 0;
    for (const char* wanted : Languages) {
        const auto& language = texts.FindLanguage(wanted);
        speak(language.Name);
        // Opening motion has to end only once, but a repaint can start motion again, so with one
        // the wait is repeated for each language.
        if (turn == 0 || repaint) game.Run(0.5);
        for (size_t shape = 0; shape < shapes.size(); ++shape) {
            reshape(shapes[shape]);
            const auto variant =
                Foundation::Format("{0}_{1}_{2}x{3}", name, language.Code, shapes[shape].x, shapes[shape].y);
            // A failure is noted without leaving the loop, so the other variants are still
            // checked.
            for (const std::string& problem : FindUnfitTexts())
                ADD_FAILURE() << variant << ": " << problem;
            // Shape and turn are equal on the diagonal, which gives each language one picture and
            // each shape one. Only the very first goes by the plain name; the others add language
            // code and size.
            if (drawsAll || shape == turn) Screenshot(game, "screens/" + (turn == 0 && shape == 0 ? name : variant));
        }
        ++turn;
    }
    // The language comes first, so that the two frames of the reshape also lay out the texts that
    // were put back.
    speak(languageBefore);
    reshape(sizeBefore);
}

void ExpectTextsFit(HeadlessGame& game, const std::function<void()>& show) {
    auto& texts = Localisation::Current();
    const std::string before = texts.CurrentLanguage().Name;
    for (const char* language : Languages) {
        texts.SetLanguage(texts.FindLanguage(language).Name);
        // It runs after the change of language, so that texts put together by code are made in the
        // new one.
        show();
        game.Frame(2);
        for (const std::string& problem : FindUnfitTexts())
            ADD_FAILURE() << language << ": " << problem;
    }
    texts.SetLanguage(before);
}

std::vector<std::string> FindUnfitTexts() {
    std::vector<std::string> problems;
    for (const Text* text : Game::Current().Scenes.FindAll<Text>()) {
        const SceneObject& object = text->Object();
        if (!text->IsEnabled() || IsFadedOut(object)) continue;
        const auto* localised = object.Get<LocalisedText>();
        // A missing term doesn't end the check, so one text can give two lines: this one and one
        // about its size.
        if (localised && !localised->Term().empty() && !Localisation::Current().Find(localised->Term()))
            problems.push_back(object.Path() + ": there is no text for \"" + localised->Term() + "\"");
        const bool isTyped = !localised && object.GetInParents<InputField>();  // it scrolls in its field
        // Typed text may be longer than its field, and text with an ellipsis is meant to be cut,
        // so neither counts as a problem.
        if (isTyped || text->Style().Overflow == TextOverflow::Ellipsis || text->Fits()) continue;
        const Vec2 needs = text->Layout().Extent, has = text->Rectangle().Size();
        problems.push_back(Foundation::Format("{0}: \"{1}\" doesn't fit: {2:0} × {3:0} in {4:0} × {5:0}", object.Path(),
                                              text->Content(), needs.x, needs.y, has.x, has.y));
    }
    return problems;
}

}  // namespace Tavro::Engine
