/*
 * Gives a TCP socket and a TLS stream over one the same asynchronous operations, so that the code
 * above needn't know which it has. The functions at the end build the layers. With TLS, Greet must
 * have finished before data is read or written.
 */
#include "net/realtime/socket_layer.h"

#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/ssl/stream.hpp>

namespace Tavro::Framework {

namespace {

namespace asio = boost::asio;
namespace ssl = boost::asio::ssl;

class Plain final : public SocketLayer {
public:
    explicit Plain(Socket socket) : _socket(std::move(socket)) {}

    Socket& Lowest() override { return _socket; }
    // There is nothing to agree on, so `done` runs inside this call, whereas a TLS handshake
    // reports later. Callers must cope with both.
    void Greet(std::function<void(const Error&)> done) override { done({}); }
    void ReadSome(asio::mutable_buffer buffer, Completion done) override {
        _socket.async_read_some(buffer, std::move(done));
    }
    void WriteSome(const ConstBuffers& buffers, Completion done) override {
        _socket.async_write_some(buffers, std::move(done));
    }

private:
    Socket _socket;
};

class Secure final : public SocketLayer {
public:
    Secure(Socket socket, ssl::context& context, ssl::stream_base::handshake_type role)
        : _stream(std::move(socket), context), _role(role) {}

    Socket& Lowest() override { return _stream.next_layer(); }
    void Greet(std::function<void(const Error&)> done) override { _stream.async_handshake(_role, std::move(done)); }
    void ReadSome(asio::mutable_buffer buffer, Completion done) override {
        _stream.async_read_some(buffer, std::move(done));
    }
    void WriteSome(const ConstBuffers& buffers, Completion done) override {
        _stream.async_write_some(buffers, std::move(done));
    }

    void Expect(const std::string& hostName) {
        _stream.set_verify_callback(ssl::host_name_verification(hostName));
        Error isName;
        asio::ip::make_address(hostName, isName);
        if (isName) SSL_set_tlsext_host_name(_stream.native_handle(), hostName.c_str());
    }

private:
    ssl::stream<Socket> _stream;
    const ssl::stream_base::handshake_type _role;
};

}  // namespace

std::unique_ptr<SocketLayer> PlainLayer(SocketLayer::Socket socket) {
    return std::make_unique<Plain>(std::move(socket));
}

std::unique_ptr<SocketLayer> SecureClientLayer(SocketLayer::Socket socket, const std::string& hostName,
                                               const std::string& trusted) {
    // May end with this function, since the stream's OpenSSL handle keeps its own reference.
    ssl::context context(ssl::context::tls_client);
    context.set_options(ssl::context::no_tlsv1 | ssl::context::no_tlsv1_1);
    context.set_verify_mode(ssl::verify_peer);
    // Given certificates replace the system's store; they don't add to it.
    if (trusted.empty()) {
        context.set_default_verify_paths();
    } else {
        context.add_certificate_authority(asio::buffer(trusted));
    }
    // Made after the context is set up, because the stream takes over its options and verify mode
    // on creation.
    auto layer = std::make_unique<Secure>(std::move(socket), context, ssl::stream_base::client);
    layer->Expect(hostName);
    return layer;
}

std::unique_ptr<SocketLayer> SecureServerLayer(SocketLayer::Socket socket, ssl::context& context) {
    return std::make_unique<Secure>(std::move(socket), context, ssl::stream_base::server);
}

}  // namespace Tavro::Framework
