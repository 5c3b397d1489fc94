#include "ui/tooltips/ui_tooltip.h"

#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "framework/object_extension.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::Tooltip {

namespace {

struct Tooltips {
    std::shared_ptr<ITextContent> Content;
    Engine::Ref<UITooltip> Shown;

    static Tooltips& Current() { return Engine::Game::Current().System<Tooltips>(); }
};

template <class T>
T* OwnOrElse(const Engine::Ref<Engine::SceneObject>& holder, const std::shared_ptr<T>& otherwise) {
    T* own = holder ? holder->Get<T>() : nullptr;
    return own ? own : otherwise.get();
}

}  // namespace

std::shared_ptr<ITextContent>& UITooltip::ContentProvider() { return Tooltips::Current().Content; }

UITooltip& UITooltip::Get(Engine::SceneObject& target) {
    return *Framework::GameObjectExtension::GetOrAddComponent<UITooltip>(target);
}

Engine::Text* UITooltip::Label(std::string_view name) const {
    const Engine::SceneObject* child = _tipGO ? _tipGO->Find(name) : nullptr;
    return child ? child->Get<Engine::Text>() : nullptr;
}

void UITooltip::Show() {
    if (UITooltip* shown = Tooltips::Current().Shown.Get()) shown->Hide();
    const IIntKey* key = OwnOrElse(ConstTipIDProviderGo, TipIDProvider);
    const ITextContent* content = OwnOrElse(ConstContentProviderGo, ContentProvider());
    if (key && content) {
        const int32_t id = key->GetKey();
        if (Engine::Text* title = Label("Title Text")) {
            title->SetContent(content->GetTitleText(id));
            title->SetColour(content->GetTitleTextColor(id));
        }
        Halvane::UISafeSet::SetText(Label("Description Text"), content->GetDescriptionText(id));
    }
    Halvane::UISafeSet::SetActive(_tipGO, true);
    Tooltips::Current().Shown = this;
}

void UITooltip::Hide() {
    Halvane::UISafeSet::SetActive(_tipGO, false);
    if (Tooltips::Current().Shown == this) Tooltips::Current().Shown = nullptr;
}

void UITooltip::Describe(Engine::Type<UITooltip>& type) {
    type.Fields(TAVRO_MEMBERS(UITooltip, ConstTipIDProviderGo, ConstContentProviderGo, _tipGO));
    type.Operation("Show", &UITooltip::Show).Operation("Hide", &UITooltip::Hide);
}

}  // namespace Tavro::Gameplay::Core::Tooltip
