#include "devserver/web/web_listener.h"

#include <netinet/tcp.h>

#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <charconv>
#include <fstream>
#include <regex>
#include <sstream>

#include "devserver/faults.h"
#include "foundation/error_text.h"
#include "foundation/text.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using Error = boost::system::error_code;

constexpr auto LongestRequest = std::chrono::seconds(5);
/// A slow client's system takes more only once it has room for a good part of its buffer: at 20 KB/s that lasts 14 s.
constexpr auto LongestPauseInAnswer = std::chrono::seconds(20);
constexpr size_t LargestBody = 64 * 1024, LargestPiece = 16 * 1024;
constexpr ptrdiff_t MostBrackets = 1000;
constexpr size_t MostConnections = 4000;
constexpr int MostEventsPerService = 100;
constexpr int64_t LongestSilence = 20'000;  // ms; clients give up sooner
constexpr int NotFound = 404, ServerError = 500;

Json ReadBody(const std::string& text) {
    // Reading recurses, and no client's request has many brackets.
    if (std::ranges::count_if(text, [](char c) { return c == '[' || c == '{'; }) > MostBrackets) return {};
    try {
        Json body = Json::Parse(text);
        return body.IsObject() ? body : Json();
    } catch (const JsonError&) {
        return {};
    }
}

/// "%2e" is "."; a "%" that begins no such code is itself.
std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        auto letter = static_cast<uint8_t>(text[i]);
        const char* code = text.data() + i + 1;
        if (letter == '%' && i + 2 < text.size() && std::from_chars(code, code + 2, letter, 16).ptr == code + 2) i += 2;
        plain += static_cast<char>(letter);
    }
    return plain;
}

/// What stands before the separator, and what after it.
std::pair<std::string, std::string> SplitOnce(const std::string& text, char separator) {
    const size_t end = std::min(text.find(separator), text.size());
    return {text.substr(0, end), text.substr(std::min(end + 1, text.size()))};
}

WebRequest Read(const http::request<http::string_body>& message) {
    auto [path, query] = SplitOnce(std::string(message.target().data(), message.target().size()), '?');
    WebRequest request{Unescape(path), {}, ReadBody(message.body())};
    std::ranges::replace(query, '+', ' ');
    for (const std::string& part : Split(query, '&')) {
        const auto [name, value] = SplitOnce(part, '=');
        request.Query.emplace(Unescape(name), Unescape(value));
    }
    return request;
}

http::status StatusOf(const Error& error) {
    if (error == http::error::body_limit) return http::status::payload_too_large;
    if (error == http::error::header_limit) return http::status::request_header_fields_too_large;
    return http::status::bad_request;
}

/// A client's connection, for one request and its answer. Whatever goes on over it holds it, and so does the listener.
class Exchange : public std::enable_shared_from_this<Exchange> {
public:
    Exchange(tcp::socket socket, const WebHandler& handle) : _handle(handle), _stream(std::move(socket)) {}

    void Begin() {
        Error ignored;
        _stream.socket().set_option(tcp::no_delay(true), ignored);
        // Else this system, too, takes megabytes at once, and then nothing until a third of that has left.
        const int mostUnsent = LargestPiece;
        setsockopt(_stream.socket().native_handle(), IPPROTO_TCP, TCP_NOTSENT_LOWAT, &mostUnsent, sizeof(mostUnsent));
        _stream.expires_after(LongestRequest);
        _request.body_limit(LargestBody);
        http::async_read_header(_stream, _incoming, _request, Then(&Exchange::ReadRest));
    }
    bool HasEnded() const { return _hasEnded; }

    void Answer(WebAnswer answer) {
        const char* type = "application/json";
        if (answer.File.empty()) {
            _content = std::make_unique<std::istringstream>(std::move(answer.Body));
        } else {
            std::error_code ignored;
            auto file = std::make_unique<std::ifstream>();
            if (is_regular_file(answer.File, ignored)) file->open(answer.File, std::ios::binary);
            if (!file->is_open()) return Answer(WebAnswer(NotFound));
            type = answer.File.extension() == ".png" ? "image/png" : "application/octet-stream";
            _content = std::move(file);
        }
        const auto size = static_cast<uint64_t>(_content->seekg(0, std::ios::end).tellg());
        _content->seekg(0);
        _rest = answer.IsHalved || answer.IsCut ? size / 2 : size;

        http::response<http::empty_body> head(static_cast<http::status>(answer.Status), 11);
        head.set(http::field::content_type, type);
        head.set(http::field::connection, "close");
        head.content_length(answer.IsHalved ? _rest : size);
        if (head.result() == http::status::method_not_allowed) head.set(http::field::allow, "GET, HEAD, POST");
        beast::ostream(_outgoing) << head.base();
        if (_request.get().method() == http::verb::head) _rest = 0;
        Write(0);
    }

private:
    /// A completion handler that goes on with the next step, or tells the client why there is none.
    std::function<void(const Error&, size_t)> Then(void (Exchange::*next)(size_t count)) {
        return [self = shared_from_this(), next](const Error& error, size_t count) {
            if (!error) return ((*self).*next)(count);
            const bool isUnreadable = error.category() == Error(http::error::bad_method).category();
            if (isUnreadable) return self->Answer(StatusOf(error));
            self->_stream.close();
            self->_hasEnded = true;
        };
    }
    void Answer(http::status status) { Answer(WebAnswer(static_cast<int>(status))); }

    void ReadRest(size_t) {
        if (beast::iequals(_request.get()[http::field::expect], "100-continue")) {
            constexpr std::string_view yes = "HTTP/1.1 100 Continue\r\n\r\n";
            Error ignored;
            _stream.socket().send(asio::buffer(yes), 0, ignored);  // it fits into the system's buffer
        }
        http::async_read(_stream, _incoming, _request, Then(&Exchange::Handle));
    }
    void Handle(size_t) {
        switch (_request.get().method()) {
            case http::verb::get:
            case http::verb::head:
            case http::verb::post: return _handle(Read(_request.get()), Reply());
            case http::verb::unknown: return Answer(http::status::not_implemented);
            default: return Answer(http::status::method_not_allowed);
        }
    }

    WebReply Reply() {
        struct Promise {
            std::weak_ptr<Exchange> Client;  // the listener, too, may end before it is kept
            ~Promise() { Keep(WebAnswer(ServerError)); }
            void Keep(WebAnswer answer) {
                if (const auto client = std::exchange(Client, {}).lock()) client->Answer(std::move(answer));
            }
        };
        return [promise = std::make_shared<Promise>(weak_from_this())](WebAnswer answer) {
            promise->Keep(std::move(answer));
        };
    }

    void Write(size_t written) {
        _outgoing.consume(written);
        if (_outgoing.size() < LargestPiece && _rest > 0) {
            const auto piece = _outgoing.prepare(std::min<uint64_t>(_rest, LargestPiece));
            _content->read(static_cast<char*>(piece.data()), static_cast<std::streamsize>(piece.size()));
            _outgoing.commit(static_cast<size_t>(_content->gcount()));
            _rest = _content->good() ? _rest - piece.size() : 0;  // somebody may have cut the file
        }
        _stream.expires_after(LongestPauseInAnswer);
        if (_outgoing.size() > 0) return _stream.async_write_some(_outgoing.data(), Then(&Exchange::Write));
        Error ignored;
        _stream.socket().shutdown(tcp::socket::shutdown_send, ignored);
        AwaitEnd(0);
    }
    /// Closing with unread data would make the system throw away what it has still to send.
    void AwaitEnd(size_t) {
        _incoming.clear();
        _stream.async_read_some(_incoming.prepare(LargestPiece), Then(&Exchange::AwaitEnd));
    }

    const WebHandler& _handle;
    beast::tcp_stream _stream;
    beast::flat_buffer _incoming, _outgoing;
    http::request_parser<http::string_body> _request;
    std::unique_ptr<std::istream> _content;
    uint64_t _rest = 0;  ///< of the content, to be sent
    bool _hasEnded = false;
};

}  // namespace

Json Post(const std::string& url, const Json& document) {
    std::smatch parts;
    std::regex_match(url, parts, std::regex("http://([^/:]+):([0-9]+)(/.*)"));
    http::request<http::string_body> request(http::verb::post, parts[3].str(), 11, document.Dump());
    request.set(http::field::host, parts[1].str());
    request.prepare_payload();
    http::response_parser<http::string_body> answer;
    answer.body_limit(boost::none);

    asio::io_context loop;
    beast::tcp_stream stream(loop);
    const auto finish = [&](const auto& begin) {
        Error failure;
        stream.expires_after(LongestRequest);
        begin([&failure](const Error& error, const auto&) { failure = error; });
        loop.restart();
        loop.run();
        if (failure) throw std::runtime_error(Format("No server answers at {0}.", url));
    };
    Error ignored;
    const auto places = tcp::resolver(loop).resolve(parts[1].str(), parts[2].str(), ignored);
    beast::flat_buffer buffer;
    finish([&](const auto& done) { stream.async_connect(places, done); });
    finish([&](const auto& done) { http::async_write(stream, request, done); });
    finish([&](const auto& done) { http::async_read(stream, buffer, answer, done); });
    if (answer.get().result() != http::status::ok)
        throw std::runtime_error(Format("{0} answered {1}.", url, answer.get().result_int()));
    return Json::Parse(answer.get().body());
}

struct WebListener::Network {
    Network(const std::string& address, uint16_t port, WebHandler handle) : Handle(std::move(handle)) {
        const tcp::endpoint endpoint(asio::ip::make_address(address), port);
        Acceptor.open(endpoint.protocol());
        Acceptor.set_option(tcp::acceptor::reuse_address(true));
        Acceptor.bind(endpoint);
        Acceptor.listen();
        Acceptor.non_blocking(true);
    }

    /// While all places are taken, newcomers wait in the system's queue.
    bool Accept() {
        if (Exchanges.size() == MostConnections) return false;
        Error error;
        tcp::socket socket = Acceptor.accept(error);
        if (error) return false;
        Exchanges.push_back(std::make_shared<Exchange>(std::move(socket), Handle));
        Exchanges.back()->Begin();
        return true;
    }

    void Run() {
        bool isBusy = true;
        for (int count = 0; count < MostEventsPerService && isBusy; ++count) {
            isBusy = Accept();
            Loop.restart();
            isBusy |= Loop.poll_one() > 0;
        }
        std::erase_if(Exchanges, [](const auto& exchange) { return exchange->HasEnded(); });
    }

    const WebHandler Handle;
    asio::io_context Loop{1};
    tcp::acceptor Acceptor{Loop};
    std::vector<std::shared_ptr<Exchange>> Exchanges;
};

WebListener::WebListener(const std::string& address, uint16_t port, Faults& faults)
    : _address(address), _faults(faults) {
    try {
        _network = std::make_unique<Network>(
            address, port, [this](const WebRequest& request, const WebReply& reply) { Take(request, reply); });
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error(
            Format("Can't listen for HTTP at {0}:{1}: {2}", address, port, error.code().message()));
    }
}

WebListener::~WebListener() = default;

uint16_t WebListener::Port() const { return _network->Acceptor.local_endpoint().port(); }

std::string WebListener::UrlOf(std::string_view path) const {
    return Format("http://{0}:{1}{2}", _address, Port(), path);
}

void WebListener::Route(std::string name, std::string path, WebHandler handler) {
    _routes[std::move(path)] = {std::move(name), std::move(handler)};
}

void WebListener::RouteFiles(std::string name, std::string path, std::filesystem::path folder) {
    Route(std::move(name), std::move(path), [folder](const WebRequest& request, const WebReply& reply) {
        std::filesystem::path file = folder;
        for (const std::string& part : Split(request.Path, '/')) {
            if (part == ".." || part.find('\0') != std::string::npos) return reply(WebAnswer(NotFound));
            if (!part.empty()) file /= part;
        }
        reply(WebAnswer(file));
    });
}

void WebListener::Service() {
    _delayed.DispatchAllTasks();
    _network->Run();
}

void WebListener::Take(WebRequest request, const WebReply& reply) {
    const auto found = std::ranges::find_if(_routes, [&request](const auto& entry) {
        return entry.first.ends_with('/') ? request.Path.starts_with(entry.first) : request.Path == entry.first;
    });
    if (found == _routes.end()) return reply(WebAnswer(NotFound));
    request.Path.erase(0, found->first.size());
    const auto run = [&route = found->second, request](const WebReply& to) {
        try {
            route.Handle(request, to);
        } catch (const std::exception&) {
            ShareLogger::Instance().Error("A request to \"{0}\" has failed: {1}", route.Name, ErrorText());
        }
    };

    const auto fault = _faults.Take(found->second.Name);
    if (!fault) return run(reply);
    switch (fault->Kind) {
        case FaultKind::Refuse:
            // What is no HTTP status is the service's own.
            if (fault->Value >= 400 && fault->Value < 600) return reply(WebAnswer(fault->Value));
            return reply(Json(Json::Object{{"Status", fault->Value}}));
        case FaultKind::Silent: _delayed.Schedule([reply] {}, LongestSilence); break;
        case FaultKind::Delay: _delayed.Schedule([run, reply] { run(reply); }, fault->Value); break;
        case FaultKind::Malformed:
        case FaultKind::Drop:
            run([reply, isCut = fault->Kind == FaultKind::Drop](WebAnswer answer) {
                (isCut ? answer.IsCut : answer.IsHalved) = true;
                reply(std::move(answer));
            });
    }
}

}  // namespace Tavro::DevServer
