#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Tavro::Engine {

struct HttpRequest {
    std::string Method = "GET";
    std::string Address;  // http or https
    std::vector<std::pair<std::string, std::string>> Headers;
    std::string Body;
    std::chrono::milliseconds TimeOut{15000};
    size_t LargestAnswer = 16 << 20;
    /// A certificate with this SHA-1 thumbprint passes although the system doesn't trust it; none when empty.
    std::string PinnedThumbprint;
};

/// Why an exchange was not completed.
enum class HttpFailure : uint8_t {
    None,
    BadAddress,
    Resolve,
    Connect,
    SecureChannel,  // no encrypted connection came about
    Certificate,
    Send,
    Receive,   // the answer broke off
    Closed,    // the server closed the connection instead of answering
    Protocol,  // what it answered is no HTTP
    TimeOut,
    TooLarge,
    Cancelled,
    Other
};

struct HttpAnswer {
    HttpFailure Failure = HttpFailure::None;
    int Code = 0;  // the status, 0 without an answer
    std::string Error;
    std::string Body;
};

/// A running exchange; something a routine can wait for. Its answer may be read once it is done.
class HttpExchange {
public:
    virtual ~HttpExchange() = default;
    virtual bool IsDone() const = 0;
    virtual const HttpAnswer& Answer() const = 0;
    /// Ends it soon, with the failure Cancelled.
    virtual void Cancel() = 0;
};

/// Decides on a server's certificate: its SHA-1 thumbprint as 40 upper-case hex digits, and whether the system's own
/// check (chain, dates, host name) found nothing wrong. Called on the worker thread.
using CertificateCheck = std::function<bool(const std::string& thumbprint, bool isValid)>;

/// HTTP on a worker thread. Answers are picked up by asking.
class Http {
public:
    Http();
    ~Http();  // cancels what runs
    Http(const Http&) = delete;

    std::shared_ptr<HttpExchange> Send(HttpRequest request);

    /// Whether an exchange is under way.
    bool IsBusy() const;

    /// The process-wide check. Without one, valid certificates pass.
    static void SetCertificateCheck(CertificateCheck check);

private:
    struct Worker;
    std::unique_ptr<Worker> _worker;
    std::vector<std::weak_ptr<const HttpExchange>> _sent;
};

}  // namespace Tavro::Engine
