#pragma once

#include <string>

#include "services/login/pipeline/state_process.h"

namespace Tavro::GameModel::LoginSystem {

using Gameplay::Core::WebConfig;

/// The members that this state hands on, for a log.
std::string Summary(const WebConfig& config);

/// Fetches the remote configuration for a program whose flow has no start-up step for it.
class LoadWebConfigState final : public StateBase {
public:
    Foundation::Event<const WebConfig&> OnUpdateConfig;
    /// This version is no longer served, and the player has read so.
    Foundation::Event<> OnPleaseUpdate;

    std::string_view Name() const override { return "LoadWebConfigState"; }

private:
    void Begin() override;
    void OnWebResponse(int statusCode, const std::string& data);
    void Fail(LoaderStatus status);
};

}  // namespace Tavro::GameModel::LoginSystem
