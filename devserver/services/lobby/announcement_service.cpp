/*
 * Gives the lobby its list of articles in the language that the client names, or says that the
 * list it holds is still right. The list is built anew for each request, and a digest of its
 * contents is turned into its time. Comparing that with the time the client sent decides whether
 * the articles go out.
 */
#include "devserver/services/lobby/announcement_service.h"

#include "foundation/digest.h"
#include "records/announce_records.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;

AnnouncementService::AnnouncementService(World& world, std::string bannerUrl)
    : GameService(world, SubsystemCategory::HVAnnounceSystem,
                  // The lobby waits for an answer, and this service has none that says no.
                  {[](int32_t, const Params&) {
                      return HVAnnounceInfoDataPayloadPayloadHelper::CreatePayload(false, {},
                                                                                   WireArray<ArticleData>::Empty());
                  }}),
      _bannerUrl(std::move(bannerUrl)) {
    On(AnnounceCode::ReqRetrieve, AnnounceCode::RespRetrieve, &AnnouncementService::Retrieve);
}

Answer AnnouncementService::Retrieve(const Request& request) {
    constexpr size_t longestLanguageCode = 16;
    int64_t knownTime = 0;
    std::string language;
    Request::Require(SendAnnoucementReqCmdHelper::Values::Parse(request.Parameters, knownTime, language) &&
                     language.size() <= longestLanguageCode);
    // Kept with the player only after the length check, so an overlong code never gets into the
    // record.
    request.Me().Language = language;

    const DateTime now = World::Now();
    const auto season = _world.Calendar.SeasonAt(now);
    auto articles = WireArray<ArticleData>::Empty();
    std::string all;
    for (const Seed::Announcement& seed : _world.Seed.Announcements) {
        const bool isSeasonal = seed.Published == DateTime();
        // An article without a date belongs to the season and is left out between seasons; a dated
        // one is left out until its time comes. Past this line a seasonal article can rely on
        // season being set.
        if (isSeasonal ? !season : seed.Published > now) continue;
        const DateTime published = isSeasonal ? season->Start : seed.Published;
        articles.push_back({seed.Serial, seed.Type, published, published.AddYears(100), published, seed.OnTop, language,
                            seed.Banner.empty() ? "" : _bannerUrl + seed.Banner,
                            _world.Texts.Translate(seed.Texts + "/Title", language),
                            _world.Texts.Translate(seed.Texts + "/Text", language)});
        // What is added here decides when a client gets a new list. The texts are already
        // translated, so a change of language counts as well.
        all += articles.back().Title + articles.back().Context + articles.back().BannerUrl +
               std::to_string(published.Ticks());
    }
    // The client tells only the time of the list that it holds, not its language. So the time's smallest digits tell
    // the lists apart.
    const DateTime updated = DateTime(2025, 1, 1) + TimeSpan{static_cast<uint32_t>(NameId(all)) % TimeSpan::PerSecond};
    // The unsigned cast keeps the remainder from being negative, so the time stays within the
    // first second of 2025. The same contents give the same time, also after a restart.
    const bool isNew = updated.Ticks() != knownTime;
    // Emptied only now, because the digest needs the whole list even when nothing is new.
    if (!isNew) articles.clear();
    return HVAnnounceInfoDataPayloadPayloadHelper::CreatePayload(isNew, updated, articles);
}

}  // namespace Tavro::DevServer
