#include "devserver/web/web_listener.h"

#include <httplib.h>
#include <poll.h>

#include <cstring>
#include <future>
#include <mutex>
#include <thread>

#include "devserver/faults.h"
#include "foundation/error_text.h"
#include "foundation/files.h"
#include "foundation/text.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

constexpr size_t WebThreads = 64;
constexpr auto LongestRequest = std::chrono::seconds(5), LongestPauseInAnswer = LongestRequest;
constexpr size_t LargestBody = 64 * 1024;
constexpr ptrdiff_t MostBrackets = 1000;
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

void WriteAnswer(WebAnswer answer, httplib::Response& response) {
    const char* type = "application/json";
    if (!answer.File.empty()) {
        std::error_code ignored;
        const auto content = is_regular_file(answer.File, ignored) ? ReadFile(answer.File) : std::nullopt;
        answer.Status = content ? answer.Status : NotFound;
        answer.Body = content.value_or("");
        type = answer.File.extension() == ".png" ? "image/png" : "application/octet-stream";
    }
    response.status = answer.Status;
    const size_t size = answer.Body.size();
    if (answer.IsHalved || answer.IsCut) answer.Body.resize(size / 2);
    if (!answer.IsCut || size == 0) return response.set_content(answer.Body, type);
    response.set_content_provider(size, type, [half = std::move(answer.Body)](size_t, size_t, httplib::DataSink& sink) {
        sink.write(half.data(), half.size());
        return false;
    });
}

/// A client's connection. The whole request must have come within a time: the library's own limit is one for each byte.
class Connection final : public httplib::Stream {
public:
    explicit Connection(socket_t socket) : _socket(socket) {}
    ~Connection() override {
        shutdown(_socket, SHUT_RDWR);
        close(_socket);
    }

    bool is_readable() const override { return Await(POLLIN, _requestEnd - std::chrono::steady_clock::now()); }
    bool is_writable() const override { return Await(POLLOUT, LongestPauseInAnswer); }
    ssize_t read(char* bytes, size_t size) override { return is_readable() ? recv(_socket, bytes, size, 0) : -1; }
    ssize_t write(const char* bytes, size_t size) override {
        return is_writable() ? send(_socket, bytes, size, MSG_NOSIGNAL) : -1;
    }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return _socket; }

private:
    bool Await(short event, std::chrono::steady_clock::duration time) const {
        pollfd wish{_socket, event, 0};
        const auto ms = std::chrono::ceil<std::chrono::milliseconds>(time).count();
        return poll(&wish, 1, static_cast<int>(std::max<int64_t>(ms, 0))) == 1;
    }

    const socket_t _socket;
    const std::chrono::steady_clock::time_point _requestEnd = std::chrono::steady_clock::now() + LongestRequest;
};

class HttpServer final : public httplib::Server {
    bool process_and_close_socket(socket_t socket) override {
        Connection connection(socket);
        bool isClosed = false;
        return process_request(connection, /*close_connection=*/true, isClosed, nullptr);
    }
};

}  // namespace

Json Post(const std::string& url, const Json& document) {
    const size_t path = url.find('/', url.find("//") + 2);
    httplib::Client client(url.substr(0, path));
    client.set_connection_timeout(std::chrono::seconds(5));
    const auto result = path == url.npos ? httplib::Result(nullptr, httplib::Error::Connection)
                                         : client.Post(url.substr(path), document.Dump(), "application/json");
    if (!result) throw std::runtime_error(Format("No server answers at {0}.", url));
    if (result->status != 200) throw std::runtime_error(Format("{0} answered {1}.", url, result->status));
    return Json::Parse(result->body);
}

/// Each request waits on its thread until Service has answered it.
struct WebListener::Threads {
    Threads(const std::string& address, uint16_t port) {
        Server.new_task_queue = [] { return new httplib::ThreadPool(WebThreads); };
        Server.set_payload_max_length(LargestBody);
        Server.set_tcp_nodelay(true);
        // The library's own choice would let a second server share the port.
        Server.set_socket_options([](socket_t socket) {
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
        });
        const auto pass = [this](const httplib::Request& request, httplib::Response& response) {
            WriteAnswer(Ask(request), response);
        };
        Server.Get(".*", pass).Post(".*", pass);
        const int bound = port == 0 ? Server.bind_to_any_port(address) : Server.bind_to_port(address, port) ? port : -1;
        if (bound < 0)
            throw std::runtime_error(
                Format("Can't listen for HTTP at {0}:{1}: {2}", address, port, std::strerror(errno)));
        Port = static_cast<uint16_t>(bound);
        Accepting = std::async(std::launch::async, [this] { Server.listen_after_bind(); });
        // It can't be stopped before it runs.
        while (!Server.is_running() && Accepting.wait_for(std::chrono::microseconds(50)) != std::future_status::ready) {
        }
    }

    ~Threads() {
        IsEnding = true;
        Server.stop();
        Accepting.wait();
    }

    WebAnswer Ask(const httplib::Request& request) {
        auto promise = std::make_shared<std::promise<WebAnswer>>();
        auto answer = promise->get_future();
        WebRequest read{request.path, {request.params.begin(), request.params.end()}, ReadBody(request.body)};
        {
            const std::lock_guard lock(Lock);
            Waiting.emplace_back(std::move(read), [promise = std::move(promise)](WebAnswer given) {
                promise->set_value(std::move(given));
            });
        }
        while (answer.wait_for(std::chrono::milliseconds(10)) != std::future_status::ready) {
            if (IsEnding) return WebAnswer(ServerError);
        }
        try {
            return answer.get();
        } catch (const std::future_error&) {
            return WebAnswer(ServerError);
        }
    }

    HttpServer Server;
    uint16_t Port = 0;
    std::atomic<bool> IsEnding = false;
    std::mutex Lock;
    std::vector<std::pair<WebRequest, WebReply>> Waiting;
    std::future<void> Accepting;
};

WebListener::WebListener(const std::string& address, uint16_t port, Faults& faults)
    : _address(address), _faults(faults), _threads(std::make_unique<Threads>(address, port)) {}

WebListener::~WebListener() = default;

uint16_t WebListener::Port() const { return _threads->Port; }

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
    std::unique_lock lock(_threads->Lock);
    auto waiting = std::exchange(_threads->Waiting, {});
    lock.unlock();
    for (auto& [request, reply] : waiting)
        Take(std::move(request), reply);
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
