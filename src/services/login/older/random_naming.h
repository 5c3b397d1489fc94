#pragma once

#include <string>
#include <vector>

#include "services/agents/send_command_agent.h"

namespace Tavro::Gameplay {

/// The rows of the name table that a server suggests as first parts and as suffixes.
struct RandomNameResponsePayload {
    /// Both are empty when either is missing.
    static bool Parse(const Foundation::Params& payload, std::vector<int32_t>& initialIds,
                      std::vector<int32_t>& suffixIds);
};

namespace Core::PlayerCreate {

class RandomNamingProtocolAgent : public Utility::ServerAgentBase {
public:
    using Callback =
        Foundation::Handler<void(const std::vector<int32_t>& initialIds, const std::vector<int32_t>& suffixIds)>;

    explicit RandomNamingProtocolAgent(SubsystemCategory category);
    void RandomNamesRequest(Callback callback);

private:
    void OnRandomNamesResponse(Framework::IServerPeer&, const Foundation::Params& parameters);

    Callback _callback;
};

TAVRO_ENUM(RandomNameType, int32_t, General = 0, Male = 1, Female = 2)

class INamingHelper {
public:
    virtual ~INamingHelper() = default;
    virtual std::string GetRNGName(RandomNameType type) = 0;
};

/// Names in Traditional Chinese.
class RandomNamingHelper final : public INamingHelper {
public:
    /// Of any type, whichever is asked for.
    std::string GetRNGName(RandomNameType) override;
    /// The text of the row that the list names there; empty when there is none.
    static std::string GetRandomNamingData(const std::vector<int32_t>& ids, int32_t index);
};

}  // namespace Core::PlayerCreate
}  // namespace Tavro::Gameplay
