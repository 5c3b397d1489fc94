#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "foundation/event.h"

namespace Tavro::Foundation::Satellite {

/// How a post went; 1 to 20 are kinds of transport failure.
TAVRO_ENUM(ClientStatus, int32_t, Success, NameResolutionFailure, ConnectFailure, ReceiveFailure, SendFailure,
           PipelineFailure, RequestCanceled, ProtocolError, ConnectionClosed, TrustFailure, SecureChannelFailure,
           ServerProtocolViolation, KeepAliveFailure, Pending, Timeout, ProxyNameResolutionFailure, UnknownError,
           MessageLengthLimitExceeded, CacheEntryNotFound, RequestProhibitedByCachePolicy, RequestProhibitedByProxy,
           NotLogin, JsonError)

}  // namespace Tavro::Foundation::Satellite

namespace Tavro::Brakk::Utility {

/// Posts JSON texts to the member platform: over HTTPS, where the pinned certificate passes too, or to this machine.
struct Transceiver {
    /// 0 and the body for HTTP 200; else another HTTP status below 400, or a ClientStatus, and its text.
    using ConnectResult = Foundation::Handler<void(int32_t status, const std::string& receiveData)>;

    /// The callback, if there is one, comes on the main thread.
    static void ConnectAsync(const std::string& postURL, const std::string& postData, ConnectResult callback);
    /// Blocks until the answer is there; every HTTP status below 400 counts as 0.
    static int32_t ConnectSync(std::string& receiveData, const std::string& postURL, const std::string& postData);

    /// Whole seconds since 1970, UTC.
    static int64_t GetUnixTimeStep();
};

}  // namespace Tavro::Brakk::Utility

namespace Tavro::Foundation::Satellite {

/// The same, under the names by which the platform adapters know it.
struct Transceiver : Brakk::Utility::Transceiver {
    static constexpr auto ConnectSatellite = &ConnectSync;
    static constexpr auto ConnectSatelliteAsync = &ConnectAsync;
};

}  // namespace Tavro::Foundation::Satellite
