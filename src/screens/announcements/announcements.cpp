/*
 * Fills the announcement list and drives the lobby's red dot, both from the answers of one shared
 * agent. Each of the two components subscribes to the answer and then asks, so an answer to either
 * request reaches both while they are listening. The list sorts a copy of the articles, matches
 * its number of widgets to it through a pool and hands out the data by position. Read marks go to
 * the agent's history, whose change event refreshes the dot.
 */
#include "screens/announcements/announcements.h"

#include <algorithm>
#include <tuple>

#include "engine/text/localisation.h"
#include "screens/lobby/list_wait.h"
#include "services/agents/announce_agent.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

void AskForArticles() {
    HVAnnounceAgent::Instance().SendReqRetrieve(Engine::Localisation::Current().CurrentLanguage().Code);
}

ReadHistory& History() { return HVAnnounceAgent::Instance().ReadHistory(); }

}  // namespace

void UIAnnouncement::OnStart() {
    _template->Object().SetActive(false);
    HVAnnounceAgent::Instance().OnAnnouncementResp.Add(this, &UIAnnouncement::OnAnnouncementRespHandler);
    LoadArticles();
}

void UIAnnouncement::LoadArticles() {
    _wait->Begin();
    AskForArticles();
}

void UIAnnouncement::SaveReadingHistory() { History().SaveReadingHistory(); }
void UIAnnouncement::LoadReadingHistory() { History().LoadReadingHistory(); }
void UIAnnouncement::ClearHistoryFromSettings() { History().ClearHistoryFromSettings(); }

void UIAnnouncement::OnAnnouncementRespHandler(const std::vector<ArticleData>& articles) {
    _wait->End(/*hasCome=*/true);
    _dataList = articles;
    // Greater on the pair puts true before false, then the larger tick count first: a pinned
    // article from tick 5 precedes an unpinned one from tick 9. Articles with equal pairs keep the
    // order they came in.
    std::ranges::stable_sort(_dataList, std::greater(), [](const ArticleData& article) {
        return std::tuple(article.OnTop, article.ReleaseTime.Ticks());
    });
    while (_articleList.size() < _dataList.size())
        Spawn();
    while (_articleList.size() > _dataList.size())
        DespawnLast();
    // Every widget gets its data anew, since sorting may have moved another article to its
    // position.
    for (size_t i = 0; i < _dataList.size(); ++i)
        _articleList[i]->SetData(_dataList[i], History().IsRead(_dataList[i].Serial));
    UISafeSet::SetActive(_emptyHint, _dataList.empty());
}

void UIAnnouncement::Spawn() {
    if (_pool.empty()) {
        auto* made = _template->Object().Clone(_parent.Get())->Get<UIAnnounceArticle>();
        // Subscribed only when a widget is made; one taken from the pool still has its handler,
        // and would otherwise report each reading twice.
        made->OnRead.Add(this, [](int32_t serial) { History().SetRead(serial); });
        _pool.emplace_back(made);
    }
    Engine::SceneObject& widget = _articleList.emplace_back(_pool.back())->Object();
    _pool.pop_back();
    // The size already counts the new widget, so numbering starts at 1.
    widget.SetName(Foundation::Format(ObjNameFormat, _articleList.size()));
    widget.SetActive(true);
}

void UIAnnouncement::DespawnLast() {
    Engine::SceneObject& widget = _pool.emplace_back(_articleList.back())->Object();
    _articleList.pop_back();
    widget.SetName(std::string(StockObjName));
    widget.SetActive(false);
}

void UIAnnouncement::Describe(Engine::Type<UIAnnouncement>& type) {
    using Self = UIAnnouncement;
    type.Required(TAVRO_MEMBERS(Self, _template, _parent, _wait));
    type.Fields(TAVRO_MEMBERS(Self, _emptyHint));
    type.Operation("LoadArticles", &Self::LoadArticles);
    type.Operation("SaveReadingHistory", &Self::SaveReadingHistory);
    type.Operation("LoadReadingHistory", &Self::LoadReadingHistory);
    type.Operation("ClearHistoryFromSettings", &Self::ClearHistoryFromSettings);
}

void UIAnnounceButton::OnStart() {
    HVAnnounceAgent::Instance().OnAnnouncementResp.Add(this, [this](const auto&) { UpdateRedDot(); });
    History().OnChanged.Add(this, &UIAnnounceButton::UpdateRedDot);
    AskForArticles();
}

void UIAnnounceButton::UpdateRedDot() { RedDot->SetActive(HVAnnounceAgent::Instance().HasAnyUnread()); }

void UIAnnounceButton::Describe(Engine::Type<UIAnnounceButton>& type) {
    type.Required(TAVRO_MEMBERS(UIAnnounceButton, RedDot));
}

}  // namespace Tavro::Gameplay::Halvane
