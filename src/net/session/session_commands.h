#pragma once

#include <cstdint>
#include <optional>

#include "foundation/enum_names.h"
#include "foundation/guid.h"
#include "foundation/value.h"

namespace Tavro::Framework {

/// The commands by which the two ends of a session keep it. Each builds its parameters and reads them back, or none
/// when they are not its own.

TAVRO_ENUM(DiscreteSessionMode, uint8_t, Normal = 0, AutoRecovery = 1, Discontinuous = 2, None = 3)

/// The client opens a session.
struct StartSessionRequestCmdHelper {
    static constexpr int16_t Code = -32768;

    DiscreteSessionMode Mode = DiscreteSessionMode::Normal;
    int64_t PauseTimeout = 0;  // ms; how long the session may outlive its connection
    std::optional<Foundation::Params> ConnectInfo;

    Foundation::Params CreatePayload() const;
    static std::optional<StartSessionRequestCmdHelper> ParsePayload(const Foundation::Params& payload);
};

struct StartSessionResponseCmdHelper {
    static constexpr int16_t Code = -32767;

    bool IsAccepted = false;
    Foundation::Guid CredentialKey, SessionKey;  // empty unless accepted

    Foundation::Params CreatePayload() const;
    static std::optional<StartSessionResponseCmdHelper> ParsePayload(const Foundation::Params& payload);
};

/// The client takes a session up again over a new connection.
struct ResumeSessionRequestCmdHelper {
    static constexpr int16_t Code = -32766;

    Foundation::Guid CredentialKey, SessionKey;
    int64_t LastReceived = 0;  // the number of the last command that came from the server

    Foundation::Params CreatePayload() const;
    static std::optional<ResumeSessionRequestCmdHelper> ParsePayload(const Foundation::Params& payload);
};

struct ResumeSessionResponseCmdHelper {
    static constexpr int16_t Code = -32765;

    bool IsAccepted = false;
    Foundation::Guid SessionKey;  // in place of the old one
    int64_t LastReceived = 0;     // the number of the last command that came from the client

    Foundation::Params CreatePayload() const;
    static std::optional<ResumeSessionResponseCmdHelper> ParsePayload(const Foundation::Params& payload);
};

/// A numbered command of the application, in either direction.
struct ExternalCommandCmdHelper {
    static constexpr int16_t Code = -32764;

    int64_t SN = 0;
    uint8_t SubsystemCategory = 0;
    int16_t CommandCode = 0;
    std::optional<Foundation::Params> CommandParams;

    Foundation::Params CreatePayload() const;
    static std::optional<ExternalCommandCmdHelper> ParsePayload(const Foundation::Params& payload);
};

/// Everything up to this number has arrived, in either direction.
struct AcknowledgementCmdHelper {
    static constexpr int16_t Code = -32763;

    int64_t SN = 0;

    Foundation::Params CreatePayload() const;
    static std::optional<AcknowledgementCmdHelper> ParsePayload(const Foundation::Params& payload);
};

/// Either end is through with the session; without parameters.
constexpr int16_t StopSessionCode = -32762;

struct CmdHelper {
    /// A key is exactly 16 bytes; `key` is empty otherwise.
    static bool ParseByteArrayToGuid(const Foundation::Params& payload, uint8_t index, Foundation::Guid& key);
};

}  // namespace Tavro::Framework
