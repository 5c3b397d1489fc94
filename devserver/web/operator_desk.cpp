#include "devserver/web/operator_desk.h"

#include "devserver/store/secrets.h"
#include "devserver/web/report_desk.h"
#include "foundation/crypto_helper.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

constexpr const char* OperatorPath = "/operator";

}  // namespace

OperatorDesk::OperatorDesk(WebListener& web, Database& store, const ReportDesk& reports, OnNotice onNotice)
    : Url(web.UrlOf(OperatorPath)),
      Key(LastingSecret(store, "operator")),
      _reports(reports),
      _onNotice(std::move(onNotice)) {
    web.Route("operator", OperatorPath,
              [this](const WebRequest& request, const WebReply& reply) { reply(Answer(request.Body)); });
}

Json OperatorDesk::Answer(const Json& request) const {
    const std::string &command = request["Command"].AsString(), &text = request["Text"].AsString();
    if (!IsSameSecret(CryptoHelper::GetSHA1(command, text, Key), request["CheckCode"].AsString()))
        return Json::Object{{"Error", "The key is another one."}};
    if (command == "reports") return Json::Object{{"Reports", _reports.Received(ReportDesk::Problem)}};
    if ((command != "close" || text.empty()) && command != "open")
        return Json::Object{{"Error", "The servers don't know that command."}};
    _onNotice(text);
    return Json::Object{};
}

Json OperatorDesk::Ask(const Framework::LocalServers& servers, const std::string& command, const std::string& text) {
    const Json answer = Post(servers.OperatorUrl,
                             Json::Object{{"Command", command},
                                          {"Text", text},
                                          {"CheckCode", CryptoHelper::GetSHA1(command, text, servers.OperatorKey)}});
    if (const Json* error = answer.Find("Error")) throw std::runtime_error(error->AsString());
    return answer;
}

}  // namespace Tavro::DevServer
