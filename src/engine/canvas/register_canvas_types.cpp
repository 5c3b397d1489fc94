#include "engine/canvas/appear.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/canvas_renderers.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/opaque_area.h"
#include "engine/canvas/pointer_trigger.h"
#include "engine/canvas/progress_bar.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/shorthands.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/spinner.h"
#include "engine/canvas/state_look.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "engine/core/game.h"
#include "engine/input/collider_caster.h"
#include "engine/input/drag_watch.h"
#include "engine/input/question.h"
#include "engine/register_types.h"

namespace Tavro::Engine {

namespace {

Asset<Font> LoadFont(const std::string& path) {
    const ContentReader& content = Game::Current().Content;
    const std::string file = path + ".json";
    const auto description = content.ReadJson(file);
    if (!description) return nullptr;
    return Font::FromDescription(*description, content.Locate(file).parent_path());
}

}  // namespace

void RegisterCanvasTypes(TypeRegistry& types) {
    types.Add<Canvas, CanvasScaler, CanvasGroup, OpaqueArea, Mask, Rectangle>();

    types.Add<CanvasImage, RawImage, CanvasParticles, CanvasModel, Text, LocalisedText>();

    types.Add<LayoutElement, HorizontalLayout, VerticalLayout, GridLayout, ScaleLayout, ContentFitter>();

    types.Add<Button, Toggle, ToggleGroup, Slider, RangeSlider, Scrollbar, ProgressBar, Spinner, InputField, ScrollView,
              PointerTrigger, ColliderCaster, DragWatch, StateLook, Appear, Question>();

    AddCanvasShorthands(types);

    AssetTable::Current().SetLoader<Font>(LoadFont);
}

}  // namespace Tavro::Engine
