#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "foundation/event.h"
#include "ui/canvases/report_option.h"

namespace Tavro::Gameplay::Halvane {

/// What is posted, in this order.
struct ReportRequest {
    int32_t UserGuid = 0;
    int32_t GameGuid = 0;
    std::string GameAccount;
    Halvane::QuestionType QuestionType = Halvane::QuestionType::Bug;
    std::string PlayerID, Description, OSVersion, IP;

    std::string ToJson() const;
};

struct ReportResponse {
    enum StatusType : int32_t { Failure = 0, Success = 1 };

    int32_t Status = Failure;  ///< the server may say others
    std::string Msg;

    /// A body that is no JSON object is a failure.
    static ReportResponse Read(std::string_view body);
};

/// Posts a player's report to the operator. Each screen that reports has one of its own.
class ReportAgent {
public:
    using QuestionType = Halvane::QuestionType;
    using ResponseEvent = Foundation::Event<const ReportResponse&>;

    static constexpr std::string_view PARAMETER_KEY = "ProblemReporter";

    /// What all agents of the running game share; the first that can finds it out.
    struct Endpoint {
        std::string Url;
        int32_t GAME_GUID = -1;

        static Endpoint& Current();
    };

    ReportAgent();

    /// Exactly one answer follows in a later frame, whatever becomes of the request or of this agent.
    void SendReq(QuestionType type, std::string description) const;
    ResponseEvent& OnResponse() { return *_onResponse; }

private:
    std::shared_ptr<ResponseEvent> _onResponse = std::make_shared<ResponseEvent>();  // shared with reports under way
};

}  // namespace Tavro::Gameplay::Halvane
