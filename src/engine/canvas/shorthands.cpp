/*
 * Turns the short members of a scene description into the full components and fields they stand
 * for, as JSON. AddCanvasShorthands gives the registry a name, a meaning and an expander for each
 * of them. Some expanders need just the value; others also look at the object and the whole
 * description, to tell a text from a layout or one kind of layout from another. What they return
 * passes through Placed, which sees to the rectangle. The expanders themselves change no object.
 */
#include "engine/canvas/shorthands.h"

#include <algorithm>
#include <cctype>

#include "engine/canvas/layout_group.h"
#include "engine/canvas/text.h"
#include "engine/core/theme.h"

namespace Tavro::Engine {

namespace {

using Foundation::Json;
using Fields = Json::Object;

/// Components with their fields, on an object that has a rectangle.
Json Placed(Json::Object components) {
    // The list must hold at least one component, and a Rectangle is recognised at the front alone,
    // so callers that have fields for it put it first. A lone Button becomes an empty Rectangle
    // followed by the Button.
    if (components.front().first != "Rectangle") components.insert(components.begin(), {"Rectangle", Fields{}});
    return components;
}

/// Short members write "topLeft" for the enumerator TopLeft.
Json Enumerator(const Json& value) {
    std::string name = value.AsString();
    // An empty name stays empty. The cast to unsigned char is needed because toupper is undefined
    // for negative values, which a plain char can hold.
    if (!name.empty()) name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

bool Says(const Json& description, std::initializer_list<std::string_view> members) {
    return std::ranges::any_of(members, [&](std::string_view member) { return description.Find(member) != nullptr; });
}

// The description counts as well as the object, because the Text may be about to come from a
// neighbouring member. With {"align": "left", "text": "Hi"} on a bare object, align therefore goes
// to the Text, whichever member is expanded first.
bool IsText(const SceneObject& object, const Json& description) {
    return object.Get<Text>() || Says(description, {"text", "term", "style", "Text"});
}

/// The layout that an object has or is about to get; a column when nothing tells.
std::string LayoutOf(const SceneObject& object, const Json& description) {
    // What the description asks for comes before what the object has: an object with a
    // HorizontalLayout that is described with "column" gives VerticalLayout, so a gap beside it
    // reaches the new layout and not the old one.
    if (Says(description, {"column", "VerticalLayout"})) return "VerticalLayout";
    if (Says(description, {"row", "HorizontalLayout"})) return "HorizontalLayout";
    if (Says(description, {"grid", "GridLayout"}) || object.Get<GridLayout>()) return "GridLayout";
    return object.Get<HorizontalLayout>() ? "HorizontalLayout" : "VerticalLayout";
}

/// Fields of a text; a new one begins in the theme's style for running text.
Json TextWith(Fields fields, const SceneObject& object, const Json& description) {
    // A text that exists keeps its style, and one named in the description wins. The theme is
    // asked first because Text::ReadStyle fails on a style that the theme doesn't have.
    if (!object.Get<Text>() && !description.Find("style") && Theme::Current().FindStyle("body"))
        fields.emplace_back("style", "body");
    return Placed({{"Text", std::move(fields)}});
}

/// A layout that is new or changed, in the place of one of another kind, whose padding it keeps.
Json Layout(const std::string& type, Fields fields, const char* align, const SceneObject& object) {
    Json components = Placed({{"Rectangle", Fields{}}});
    // LayoutOf gets an empty description here: the real one names the layout that is wanted and
    // would hide the one that is present.
    const std::string present = object.Get<LayoutGroup>() ? LayoutOf(object, {}) : "";
    // A layout of the same kind gets just the given fields, so its alignment and padding stay.
    // With "column": 12 on an object whose HorizontalLayout has a padding of 8 on all sides,
    // HorizontalLayout becomes null and VerticalLayout gets spacing 12, align Top and padding [8,
    // 8, 8, 8].
    if (present != type) fields.emplace_back("align", align);
    if (present != type && !present.empty()) {
        const Padding& kept = object.Get<LayoutGroup>()->Padding();
        fields.emplace_back("padding", Json::Array{kept.x, kept.y, kept.z, kept.w});
        components.Set(present, nullptr);
    }
    components.Set(type, std::move(fields));
    return components;
}

/// `side` is "Width" or "Height".
Json Extent(const std::string& side, const Json& value) {
    // The field names are put together from the side: "Width" gives fillsWidth and fitWidth. "fit"
    // also sets the fill to false, so that an earlier "fill" doesn't compete with the fitter.
    if (value.AsString() == "fill") return Placed({{"LayoutElement", Fields{{"fills" + side, true}}}});
    if (value.AsString() == "fit")
        return Placed(
            {{"LayoutElement", Fields{{"fills" + side, false}}}, {"ContentFitter", Fields{{"fit" + side, true}}}});
    // A fixed extent goes to the rectangle and to the layout element alike, so that it is the same
    // with or without a layout around the object. A width of 200 sets width to 200 in both.
    const Fields fixed{{side == "Width" ? "width" : "height", value}};
    return Placed({{"Rectangle", fixed}, {"LayoutElement", fixed}});
}

}  // namespace

void AddCanvasShorthands(TypeRegistry& types) {
    // The expander is captured by value because it has to outlive this call. Whether it can be
    // called with the value alone is settled at compile time, so a new shorthand takes either one
    // parameter or all three.
    const auto add = [&](const char* name, const char* meaning, auto expand) {
        types.AddShorthand(
            {name, meaning, [expand](const Json& value, const SceneObject& object, const Json& description) {
                 if constexpr (std::is_invocable_v<decltype(expand), Json>) {
                     return expand(value);
                 } else {
                     return expand(value, object, description);
                 }
             }});
    };
    // For shorthands that are one field of one component. The lambda copies the pointers and not
    // the characters, so the names have to be literals or live as long as the registry.
    const auto addField = [&](const char* name, const char* meaning, const char* type, const char* field) {
        add(name, meaning, [=](const Json& value) { return Placed({{type, Fields{{field, value}}}}); });
    };
    using Object = const SceneObject&;

    // An anchored object is also taken out of the layout around it, which would otherwise compete
    // with the anchor for its place.
    add("anchor", "fill, centre, top, topLeft..., fillTop..., fillWidth: its place in the parent, outside any layout",
        [](const Json& value) {
            return Placed({{"Rectangle", Fields{{"anchor", Enumerator(value)}}},
                           {"LayoutElement", Fields{{"ignoresLayout", true}}}});
        });
    addField("margin", "n, [x, y] or [left, bottom, right, top]: from the edges that hold it", "Rectangle", "margin");
    addField("at", "[x, y] from its anchor, upwards", "Rectangle", "position");
    add("size", "n or [width, height]", [](const Json& value) {
        // A single number serves both sides: 64 gives 64 by 64, while [120, 40] gives 120 by 40.
        const bool isPair = value.Items().size() == 2;
        const Fields fixed{{"width", isPair ? value.Items()[0] : value}, {"height", isPair ? value.Items()[1] : value}};
        return Placed({{"Rectangle", fixed}, {"LayoutElement", fixed}});
    });
    add("width", "n, fit (its content) or fill (its layout)", [](const Json& value) { return Extent("Width", value); });
    add("height", "n, fit or fill", [](const Json& value) { return Extent("Height", value); });
    addField("grow", "its share of what is left in a row or column", "LayoutElement", "grow");

    add("column", "children below each other, this far apart", [](const Json& value, Object object, const Json&) {
        return Layout("VerticalLayout", {{"automatic", true}, {"spacing", value}}, "Top", object);
    });
    add("row", "children beside each other, this far apart", [](const Json& value, Object object, const Json&) {
        return Layout("HorizontalLayout", {{"automatic", true}, {"spacing", value}}, "Left", object);
    });
    add("grid", "[width, height] of its cells", [](const Json& value, Object object, const Json&) {
        return Layout("GridLayout", {{"cellSize", value}}, "Top", object);
    });
    add("gap", "between the children of its layout", [](const Json& value, Object object, const Json& description) {
        const std::string type = LayoutOf(object, description);
        // The spacing of a grid has two parts, so one number is doubled: a gap of 8 becomes [8, 8]
        // for a grid and stays 8 for a row or column.
        const bool needsBoth = type == "GridLayout" && value.IsNumber();
        return Placed({{type, Fields{{"spacing", needsBoth ? Json(Json::Array{value, value}) : value}}}});
    });
    add("padding", "n, [x, y] or [left, bottom, right, top]: around the children of its layout",
        [](const Json& value, Object object, const Json& description) {
            return Placed({{LayoutOf(object, description), Fields{{"padding", value}}}});
        });

    add("sprite", "a picture: sliced if it has a border, else in its own proportions", [](const Json& value) {
        return Placed({{"CanvasImage", Fields{{"sprite", value}, {"kind", "Sliced"}, {"keepsAspect", true}}}});
    });
    add("text", "a text that needs no translation", [](const Json& value, Object object, const Json& description) {
        return TextWith({{"text", value}}, object, description);
    });
    add("term", "a localised text", [](const Json& value, Object object, const Json& description) {
        // The Text is made without content of its own, yet with the same starting style as "text";
        // the term goes to the LocalisedText beside it.
        Json components = TextWith({}, object, description);
        components.Set("LocalisedText", Fields{{"term", value}});
        return components;
    });
    addField("style", "a text style of the theme", "Text", "style");
    addField("outline", "the colour of a text's outline", "Text", "outline");
    add("fit", "shrink (one line), wrap, or cut (one line that may end in dots)", [](const Json& value) {
        return Placed({{"Text", Fields{{"fit", Enumerator(value)}}}});
    });
    add("align", "left, centre, right, top, topLeft...: of its text, or of the children of its layout",
        [](const Json& value, Object object, const Json& description) {
            // Text wins where an object has both a text and a layout; the alignment of such a
            // layout has to be written in its own component.
            const std::string type = IsText(object, description) ? "Text" : LayoutOf(object, description);
            return Placed({{type, Fields{{"align", Enumerator(value)}}}});
        });
    add("colour", "a colour of the theme, for its text or picture",
        [](const Json& value, Object object, const Json& description) {
            return Placed({{IsText(object, description) ? "Text" : "CanvasImage", Fields{{"colour", value}}}});
        });

    addField("onClick", "the calls of its button", "Button", "onClick");
    add("appear", "fade, slide, pop, rise or drop", [](const Json& value) {
        return Placed({{"CanvasGroup", Fields{}}, {"Appear", Fields{{"motion", Enumerator(value)}}}});
    });
    add("idle", "sway (what hangs), bounce (what can be claimed) or spin (rays)", [](const Json& value) {
        // Parsed once, at the first use, and shared by later calls. The copy below takes the
        // settings that the motions have in common, so the table stays as it is.
        static const Json motions = Json::Parse(R"({
            "sway": {"value": "rotation", "to": [0, 0, 2], "seconds": 1.5, "ease": "SineInOut", "backAndForth": true},
            "bounce": {"value": "scale", "to": [0.07, 0.07, 0], "seconds": 0.5, "ease": "SineInOut", "backAndForth": true},
            "spin": {"value": "rotation", "to": [0, 0, -360], "seconds": 40, "ease": "Linear"}})");
        const Json* known = motions.Find(value.AsString());
        Json motion = known ? *known : Json(Fields{{"value", value}});  // which tells that it is no motion
        motion.Set("isRelative", true);
        motion.Set("rounds", -1);
        return Placed({{"TweenAnimation", std::move(motion)}});
    });
}

}  // namespace Tavro::Engine
