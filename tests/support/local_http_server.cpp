/*
 * Serves HTTP to a test from a thread of its own, with a function of the test giving the answers.
 * The constructor binds and listens before it starts the thread, so a client can connect as soon
 * as it returns. Run takes one connection after another, and Serve reads one request, calls the
 * responder on that thread and sends what it returns. WaitFor polls in short turns, so that the
 * thread notices when the destructor asks it to stop.
 */
#include "support/local_http_server.h"

#include <arpa/inet.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <thread>

namespace {

/// The whole request once its headers and the announced body are there.
bool IsComplete(const std::string& request) {
    const size_t end = request.find("\r\n\r\n");
    if (end == std::string::npos) return false;
    // A match beyond the blank line belongs to the body and announces nothing, so the request is
    // then complete with its headers.
    const size_t length = request.find("Content-Length: ");
    if (length == std::string::npos || length > end) return true;
    // 4 is the length of the blank line's characters and 16 that of the header's name with colon
    // and space. With the headers ending at 40 and a length of 5, the request is complete at 49
    // bytes.
    return request.size() >= end + 4 + std::stoul(request.substr(length + 16));
}

}  // namespace

// The constructor fills in the other fields before the thread starts, and they stay as they are
// while it runs. Stopping changes under it and is therefore atomic.
struct LocalHttpServer::Private {
    Responder Respond;
    int Listener = -1;
    int Port = 0;
    std::atomic<bool> Stopping = false;
    std::thread Thread;
    SSL_CTX* Context = nullptr;
    std::string Thumbprint;

    void MakeCertificate() {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* certificate = X509_new();
        // Versions count from zero, so 2 stands for X.509 version 3.
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
        // Issuer and subject are the same, which makes it self-signed. Signing comes last, since
        // the signature covers everything set before.
        X509_set_issuer_name(certificate, name);
        X509_sign(certificate, key, EVP_sha256());
        Context = SSL_CTX_new(TLS_server_method());
        SSL_CTX_use_certificate(Context, certificate);
        SSL_CTX_use_PrivateKey(Context, key);
        std::array<unsigned char, 20> digest;
        unsigned length = 0;
        X509_digest(certificate, EVP_sha1(), digest.data(), &length);
        for (const unsigned char byte : digest) {
            char text[3];
            // Two digits for each byte, with a leading zero where needed: 10 becomes "0A", and 20
            // bytes make 40 digits.
            snprintf(text, sizeof(text), "%02X", byte);
            Thumbprint += text;
        }
        // The context holds its own references to both, so these can be released.
        X509_free(certificate);
        EVP_PKEY_free(key);
    }

    bool WaitFor(int socket) const {
        while (!Stopping) {
            pollfd wanted{socket, POLLIN, 0};
            // A hang-up or an error counts as ready too, and the read that follows then reports
            // it. False comes only when the server is stopping.
            if (poll(&wanted, 1, 20) > 0) return true;
        }
        return false;
    }

    void Run() {
        while (WaitFor(Listener)) {
            const int client = accept(Listener, nullptr, nullptr);
            if (client < 0) continue;
            SSL* secure = Context ? SSL_new(Context) : nullptr;
            if (secure) SSL_set_fd(secure, client);
            // After a failed handshake the responder isn't called, and the connection is just
            // closed.
            if (!secure || SSL_accept(secure) == 1) Serve(client, secure);
            // Does nothing for null, as on a plain connection. It doesn't close the socket either,
            // so that is done separately.
            SSL_free(secure);
            close(client);
        }
    }

    void Serve(int client, SSL* secure) {
        std::string request;
        std::array<char, 4096> part;
        while (!IsComplete(request)) {
            // Bytes that are already decrypted wait inside the SSL object, where poll can't see
            // them. After 4096 bytes of a 16384-byte record, 12288 are pending, and waiting on the
            // socket could then last until the server stops.
            if (!(secure && SSL_pending(secure) > 0) && !WaitFor(client)) return;
            const auto size = secure ? SSL_read(secure, part.data(), int(part.size()))
                                     : static_cast<int>(read(client, part.data(), part.size()));
            if (size <= 0) return;
            request.append(part.data(), static_cast<size_t>(size));
        }
        const std::string response = Respond(request);
        if (response.empty()) {
            WaitFor(client);  // until the client gives up
        } else if (secure) {
            SSL_write(secure, response.data(), static_cast<int>(response.size()));
            SSL_shutdown(secure);
        } else {
            // Without the flag, writing to a client that has gone could raise SIGPIPE and end the
            // whole test process.
            [[maybe_unused]] const auto sent = send(client, response.data(), response.size(), MSG_NOSIGNAL);
        }
    }
};

LocalHttpServer::LocalHttpServer(Responder responder, bool secure) : _private(std::make_unique<Private>()) {
    _private->Respond = std::move(responder);
    if (secure) _private->MakeCertificate();
    _private->Listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port stays zero, so the system picks a free one, which getsockname reads back below.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    if (bind(_private->Listener, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        listen(_private->Listener, 8) != 0) {
        throw std::runtime_error("The test server can't listen.");
    }
    getsockname(_private->Listener, reinterpret_cast<sockaddr*>(&address), &size);
    _private->Port = ntohs(address.sin_port);
    _private->Thread = std::thread([this] { _private->Run(); });
}

LocalHttpServer::~LocalHttpServer() {
    _private->Stopping = true;
    // The thread uses the listener and the context until it ends, so both are released only after
    // the join.
    _private->Thread.join();
    close(_private->Listener);
    SSL_CTX_free(_private->Context);
}

std::string LocalHttpServer::Address() const {
    return (_private->Context ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(_private->Port) + "/";
}

const std::string& LocalHttpServer::Thumbprint() const { return _private->Thumbprint; }

std::string LocalHttpServer::Ok(const std::string& body, int status) {
    // The length counts bytes and tells the client where the body ends: "hi" with status 404 is
    // announced as 2.
    return "HTTP/1.1 " + std::to_string(status) + " X\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
           body;
}
