#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

/// Answers HTTP on a free port of the loopback address, one connection at a time, plain or with a certificate that it
/// signs itself.
class LocalHttpServer {
public:
    /// Gets the whole request, answers the whole response; an empty one leaves the client waiting.
    using Responder = std::function<std::string(const std::string& request)>;

    explicit LocalHttpServer(Responder responder, bool secure = false);
    ~LocalHttpServer();

    std::string Address() const;
    /// The certificate's SHA-1 thumbprint, 40 upper-case hex digits.
    const std::string& Thumbprint() const;

    static std::string Ok(const std::string& body, int status = 200);

private:
    struct Private;
    std::unique_ptr<Private> _private;
};
