#include "ui/view/resource_holders.h"

#include "engine/canvas/canvas_group.h"
#include "engine/render/material.h"
#include "engine/render/shader.h"
#include "engine/text/localisation.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

void UIResourceHelper::OnStart() {
    if (_playerInfoUI) MessageSystem::MessageCmd::RegisterResourceCanvas.BroadcastIfHeard(_playerInfoUI.Get());
}

void UIResourceHelper::OnDestroy() {
    if (_playerInfoUI) MessageSystem::MessageCmd::UnregisterResourceCanvas.BroadcastIfHeard(_playerInfoUI.Get());
}

void UIResourceHelper::Describe(Engine::Type<UIResourceHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIResourceHelper, _playerInfoUI));
}

void InGameResource::Describe(Engine::Type<InGameResource>& type) {
    type.Fields(TAVRO_MEMBERS(InGameResource, UserShaders));
}

void AlwaysIncludeHelper::Describe(Engine::Type<AlwaysIncludeHelper>& type) {
    type.Fields(TAVRO_MEMBERS(AlwaysIncludeHelper, _materials));
}

void VocraReference::Describe(Engine::Type<VocraReference>& type) {
    type.Fields(TAVRO_MEMBERS(VocraReference, LocalizeDataSourece));
}

void VocraSourcesReference::OnCreate() { Engine::Localisation::Current().OnLanguageChanged(); }

void VocraSourcesReference::Describe(Engine::Type<VocraSourcesReference>& type) {
    type.Fields(TAVRO_MEMBERS(VocraSourcesReference, VocraLanguageSource));
}

}  // namespace Tavro::Gameplay::Halvane
