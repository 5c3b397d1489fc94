#pragma once

#include <vector>

#include "screens/announcements/announce_article.h"

namespace Tavro::Gameplay::Halvane {

class ListWait;

/// The articles in the player's language: the pinned ones, then the newest first.
class UIAnnouncement : public Engine::Component {
public:
    static constexpr std::string_view ObjNameFormat = "Subtitle {0}", StockObjName = "Subtitle Stock";

    void SaveReadingHistory();
    void LoadReadingHistory();
    void ClearHistoryFromSettings();

    static void Describe(Engine::Type<UIAnnouncement>& type);

private:
    void OnStart() override;
    void OnDestroy() override { SaveReadingHistory(); }
    void LoadArticles();
    void OnAnnouncementRespHandler(const std::vector<ArticleData>& articles);
    void Spawn();
    void DespawnLast();

    Engine::Ref<UIAnnounceArticle> _template;
    Engine::Ref<Engine::SceneObject> _parent, _emptyHint;
    Engine::Ref<ListWait> _wait;
    std::vector<ArticleData> _dataList;
    std::vector<Engine::Ref<UIAnnounceArticle>> _articleList, _pool;
};

/// The lobby's way to the announcements. It asks for them, and has a red dot while one is unread.
class UIAnnounceButton : public Engine::Component {
public:
    static void Describe(Engine::Type<UIAnnounceButton>& type);

private:
    void OnStart() override;
    void UpdateRedDot();

    Engine::Ref<Engine::SceneObject> RedDot;
};

}  // namespace Tavro::Gameplay::Halvane
