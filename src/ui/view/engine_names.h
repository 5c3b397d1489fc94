#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

class Button;
class Canvas;
class CanvasGroup;
class CanvasImage;
class InputField;
class LayoutElement;
class LocalisedText;
class Rectangle;
class ScrollView;
class Template;
class Text;
struct Sprite;
template <class T>
using Asset = std::shared_ptr<T>;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

// What nearly every widget is made of, under its short name.
using Engine::Asset;
using Engine::Button;
using Engine::Canvas;
using Engine::CanvasGroup;
using Engine::CanvasImage;
using Engine::Colour;
using Engine::Component;
using Engine::InputField;
using Engine::LayoutElement;
using Engine::LocalisedText;
using Engine::Rectangle;
using Engine::Routine;
using Engine::SceneObject;
using Engine::ScrollView;
using Engine::Sprite;
using Engine::Template;
using Engine::Text;
using Engine::Type;
using Engine::Vec2;
using Engine::Vec3;
using Foundation::Event;
using Foundation::Handler;
using Foundation::Ref;

/// Something to do later. Made from a component and its member function, or with an owner, it ends with that one.
using Action = Handler<void()>;

}  // namespace Tavro::Gameplay::Core::UI
