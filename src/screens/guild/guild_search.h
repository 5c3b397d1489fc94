#pragma once

#include <string>
#include <vector>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/spinner.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "engine/core/scene_object.h"
#include "screens/guild/guild_form.h"
#include "screens/social/social_data_provider.h"
#include "ui/lists/list_binder.h"
#include "ui/lists/ui_group.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Halvane {

/// A guild in a list.
class UIGuildIntroUnit : public UIUnit {
public:
    void RefreshUI(const HVGuildInfoData& guild, bool hasApplied = false);
    void Join() { OnJoin(this); }

    Foundation::Event<UIUnit*> OnJoin;

    static void Describe(Engine::Type<UIGuildIntroUnit>& type);

private:
    Engine::Ref<Engine::CanvasImage> _guildBadge;
    Engine::Ref<Engine::Text> _guildName, _guildMemberCount, _guildRankScore;
    Engine::Ref<Engine::SceneObject> _join, _applied;  // one or the other
};

class UIGuildListGroup : public UIGroup<UIGuildIntroUnit> {
public:
    static void Describe(Engine::Type<UIGuildListGroup>& type) { type.Inherit<UIGroup>(); }
};

/// What both guild pages do with their list of guilds: they search, and open the one that is tapped.
class GuildBrowser : public UIHelper {
public:
    void Start() override;
    void ReqSearchGuild();

    static void Describe(Engine::Type<GuildBrowser>& type);

protected:
    void OnCreate() override { _dataProvider->Init(); }
    /// Also what was hidden when it was tapped, if nothing has come of that.
    virtual void RepaintGuilds() { _rows.Repaint(); }
    virtual bool IsListed(const HVGuildInfoData&) const { return true; }
    /// A place of the provider's list, or below 0 the own guild.
    void SetGuildInfo(int32_t index);
    /// Of the last search; empty while the recommended guilds are listed.
    const std::string& SearchPattern() const { return _searchpattern; }

    Engine::Ref<UISocialDataProvider> _dataProvider;
    Engine::Ref<UIMessageHelper> _msgChangeScene, _msgGuildInfo;

private:
    void RefreshGuildList(HVGuildProxyAck ack, const std::vector<HVGuildInfoData>& guilds);
    void OnServerFailure(HVGuildProxyCommand answer);
    void OnFailure();
    void SetSearch(size_t count);
    void OnClickJoin(UIUnit* unit);

    Engine::Ref<Engine::InputField> _filterGuildName;
    Engine::Ref<UIGuildListGroup> _groupGuildList;
    std::vector<Engine::Ref<Engine::SceneObject>>
        _searchGameObjects;  // the first is shown without guilds, the others with them
    ListBinder<UIGuildIntroUnit, HVGuildInfoData> _rows;
    std::string _searchpattern;
};

/// The page of a player without a guild, who finds one or founds one.
class UIGuildApplyHelper : public GuildBrowser {
public:
    void Start() override;
    void ReqCreateGuild();
    ClientErrCode CheckFilter(const HVGuildInfoData& guild) const;

    static void Describe(Engine::Type<UIGuildApplyHelper>& type);

private:
    bool IsListed(const HVGuildInfoData& guild) const override;
    void GuildOperationReact(HVGuildProxyAck ack, const HVGuildAgent::Guild& guild);
    void OnRefreshMiscInfoData();
    void OnLobbyPage(int index);

    Engine::Ref<Engine::Spinner> _filterMinMember, _filterMaxMember, _filterRankScore;
    Engine::Ref<Engine::Toggle> _filterCanApplyOnly;
    Engine::Ref<Engine::InputField> _guildNameInput;
    Engine::Ref<GuildForm> _form;
    std::vector<Engine::Ref<Engine::Text>> _createCostText;
    Engine::Ref<Engine::Text> _createRankText;
    Engine::Ref<Engine::Button> _createButton;
    int _lobbyPage = 0;
};

}  // namespace Tavro::Gameplay::Halvane
