#pragma once

#include <array>
#include <boost/asio/async_result.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/beast/core/bind_handler.hpp>
#include <boost/beast/core/role.hpp>
#include <functional>
#include <memory>
#include <string>

namespace Tavro::Framework {

/// What a WebSocket runs on: a socket, or TLS over it. Its operations take one type of buffers and of handlers. So the
/// templates above and below are built once each and not in every pairing, which costs the compiler minutes.
class SocketLayer {
public:
    using Socket = boost::asio::ip::tcp::socket;
    using Error = boost::system::error_code;
    using ConstBuffers = std::array<boost::asio::const_buffer, 4>;
    using Completion = std::function<void(const Error&, size_t)>;

    virtual ~SocketLayer() = default;

    virtual Socket& Lowest() = 0;
    /// Agrees on keys, where there are any.
    virtual void Greet(std::function<void(const Error&)> done) = 0;
    virtual void ReadSome(boost::asio::mutable_buffer buffer, Completion done) = 0;
    virtual void WriteSome(const ConstBuffers& buffers, Completion done) = 0;
};

std::unique_ptr<SocketLayer> PlainLayer(SocketLayer::Socket socket);
/// Trusts only who is `hostName` by a certificate that one of `trusted` (PEM), or of the system's store, vouches for.
std::unique_ptr<SocketLayer> SecureClientLayer(SocketLayer::Socket socket, const std::string& hostName,
                                               const std::string& trusted);
std::unique_ptr<SocketLayer> SecureServerLayer(SocketLayer::Socket socket, boost::asio::ssl::context& context);

/// A layer in the shape that the WebSocket's templates ask for.
class LayerStream {
public:
    using executor_type = SocketLayer::Socket::executor_type;
    using next_layer_type = SocketLayer::Socket;

    explicit LayerStream(std::unique_ptr<SocketLayer> layer) : _layer(std::move(layer)) {}

    executor_type get_executor() { return next_layer().get_executor(); }
    next_layer_type& next_layer() { return _layer->Lowest(); }
    const next_layer_type& next_layer() const { return _layer->Lowest(); }
    SocketLayer& Layer() { return *_layer; }

    template <class Buffers, class Handler>
    auto async_read_some(const Buffers& buffers, Handler&& handler) {
        return Start(handler, [this, buffer = First(buffers)](SocketLayer::Completion done) {
            _layer->ReadSome(buffer, std::move(done));
        });
    }
    /// Writes what fits into the layer's buffers; the caller goes on with the rest.
    template <class Buffers, class Handler>
    auto async_write_some(const Buffers& buffers, Handler&& handler) {
        SocketLayer::ConstBuffers filled;
        size_t count = 0;
        for (auto at = boost::asio::buffer_sequence_begin(buffers);
             at != boost::asio::buffer_sequence_end(buffers) && count < filled.size(); ++at)
            if (const boost::asio::const_buffer buffer = *at; buffer.size() > 0) filled[count++] = buffer;
        return Start(handler,
                     [this, filled](SocketLayer::Completion done) { _layer->WriteSome(filled, std::move(done)); });
    }

    /// How a WebSocket ends its stream once both sides have said goodbye.
    template <class Handler>
    friend void async_teardown(boost::beast::role_type, LayerStream& stream, Handler&& handler) {
        Error error;
        stream.next_layer().shutdown(SocketLayer::Socket::shutdown_send, error);
        boost::asio::post(stream.get_executor(),
                          boost::beast::bind_front_handler(std::forward<Handler>(handler), error));
    }

private:
    using Error = SocketLayer::Error;

    template <class Buffers>
    static boost::asio::mutable_buffer First(const Buffers& buffers) {
        for (auto at = boost::asio::buffer_sequence_begin(buffers); at != boost::asio::buffer_sequence_end(buffers);
             ++at)
            if (const boost::asio::mutable_buffer buffer = *at; buffer.size() > 0) return buffer;
        return {};
    }
    template <class Handler, class Operation>
    static auto Start(Handler& handler, Operation operation) {
        return boost::asio::async_initiate<Handler, void(Error, size_t)>(
            [operation = std::move(operation)](auto&& done) {
                // Shared, as it can't be copied.
                operation([done = std::make_shared<std::decay_t<decltype(done)>>(std::forward<decltype(done)>(done))](
                              const Error& error, size_t size) { std::move (*done)(error, size); });
            },
            handler);
    }

    std::unique_ptr<SocketLayer> _layer;
};

}  // namespace Tavro::Framework
