#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "foundation/json.h"
#include "foundation/manual_task_scheduler.h"

namespace Tavro::DevServer {

class Faults;

struct WebRequest {
    std::string Path;  ///< what follows the route's own
    std::map<std::string, std::string> Query;
    Foundation::Json Body;  ///< null unless it is a JSON object
};

struct WebAnswer {
    WebAnswer(const Foundation::Json& document) : Body(document.Dump()) {}
    explicit WebAnswer(int status) : Status(status) {}
    explicit WebAnswer(std::filesystem::path file) : File(std::move(file)) {}

    int Status = 200;
    std::string Body;
    std::filesystem::path File;
    bool IsHalved = false;  ///< only the first half is sent, as if that were all
    bool IsCut = false;     ///< the connection breaks after the first half
};

/// Answers a request, at once or later. When the last copy goes uncalled, the client is told of a server error.
using WebReply = std::function<void(WebAnswer)>;
using WebHandler = std::function<void(const WebRequest&, const WebReply&)>;

/// Sends the document to a server, and gives what it answers. Throws std::runtime_error when that is no document.
Foundation::Json Post(const std::string& url, const Foundation::Json& document);

/// The HTTP server, with one request a connection. It does everything inside Service, and waits there for no client.
class WebListener {
public:
    /// Port 0 takes any free one. Throws std::runtime_error when it can't listen.
    WebListener(const std::string& address, uint16_t port, Faults& faults);
    ~WebListener();

    /// Takes GET and POST at a path, or at all below one that ends in "/". Faults know the route by its name.
    void Route(std::string name, std::string path, WebHandler handler);
    /// Hands out the files below a folder.
    void RouteFiles(std::string name, std::string path, std::filesystem::path folder);

    void Service();

    uint16_t Port() const;
    std::string UrlOf(std::string_view path) const;

private:
    struct Network;
    struct NamedRoute {
        std::string Name;
        WebHandler Handle;
    };

    void Take(WebRequest request, const WebReply& reply);

    const std::string _address;
    Faults& _faults;
    std::map<std::string, NamedRoute> _routes;  // by path
    Foundation::ManualTaskScheduler _delayed;
    std::unique_ptr<Network> _network;
};

}  // namespace Tavro::DevServer
