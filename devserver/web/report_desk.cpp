#include "devserver/web/report_desk.h"

#include "devserver/store/database.h"
#include "foundation/clock.h"

namespace Tavro::DevServer {

using namespace Foundation;

ReportDesk::ReportDesk(WebListener& web, Database& store) : _store(store) {
    web.Route("report", Path, [this](const WebRequest& request, const WebReply& reply) {
        const Json& body = request.Body;
        if (!body["Description"].IsString())
            return reply(Json(Json::Object{{"Status", 0}, {"Msg", "The%20report%20is%20empty."}}));
        // The account's name would let a reader sign in.
        Json report = Json::Object{{"Time", Clock::Current().UtcNow().ToString("yyyy-MM-dd HH:mm:ss")}};
        for (const char* field : {"UserGuid", "PlayerID", "QuestionType", "Description", "OSVersion"})
            report.Set(field, body[field]);
        Keep(Problem, report);
        reply(Json(Json::Object{{"Status", 1}, {"Msg", "Thank%20you."}}));
    });
    web.Route("log", "/log/V1/log.php", [this](const WebRequest& request, const WebReply& reply) {
        const Json& body = request.Body;
        const bool isEvent = body["EventName"].IsString();
        if (isEvent)
            Keep(Telemetry, Json::Object{{"EventName", body["EventName"]}, {"EventExtra", body["EventExtra"]}});
        reply(Json(Json::Object{{"Status", isEvent ? 0 : -1}}));
    });
}

void ReportDesk::Keep(std::string_view kind, const Json& report) {
    constexpr int mostKept = 500;
    _store.Run("INSERT INTO reports (kind, time, record) VALUES (?, ?, ?)",
               {kind, Clock::Current().UtcNow().Ticks(), report.Dump()});
    _store.Run(
        "DELETE FROM reports WHERE id IN (SELECT id FROM reports WHERE kind = ? ORDER BY id DESC LIMIT -1 OFFSET ?)",
        {kind, mostKept});
}

std::vector<Json> ReportDesk::Received(std::string_view kind) const {
    std::vector<Json> reports;
    for (const Row& row : _store.Query("SELECT record FROM reports WHERE kind = ? ORDER BY id", {kind}))
        reports.push_back(Json::Parse(row.Text(0)));
    return reports;
}

}  // namespace Tavro::DevServer
