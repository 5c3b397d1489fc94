#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "flow/states/game_data_load_event.h"
#include "flow/states/game_data_loader_helper.h"

// What the flow's states do to enter and leave battles, and the rooms from which battles are watched.
namespace Tavro::Gameplay::Halvane {

class BaseAdapter;

/// Builds a battle of any mode, and takes it down again. The scene change ends only once the battle runs or is over, or
/// its player has left: the flow has moved on by then, and waits for this change.
class BaseModeLoaderHelper : public Core::GameDataLoaderHelper {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { _isLeft = false; }
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { _isLeft = true; }
    Engine::Routine PreloadHandler() override;
    Engine::Routine PostloadHandler() override;
    void PreReleaseDelegate() override;

    template <class Step>
    static void Describe(Engine::Type<Step>&) {}

protected:
    explicit BaseModeLoaderHelper(std::string_view name) : _name(name) {}

private:
    std::string_view _name;
    bool _isLeft = false;
    Engine::Ref<BaseAdapter> _adapter;  // by the time it is released, the agent may be in the next battle's mode
};

class BattleModeLoaderHelper : public BaseModeLoaderHelper {
public:
    BattleModeLoaderHelper() : BaseModeLoaderHelper("BattleModeLoaderHelper") {}
};

class ObserverModeLoaderHelper : public BaseModeLoaderHelper {
public:
    ObserverModeLoaderHelper() : BaseModeLoaderHelper("ObserverModeLoaderHelper") {}
};

class ReplayModeLoaderHelper : public BaseModeLoaderHelper {
public:
    ReplayModeLoaderHelper() : BaseModeLoaderHelper("ReplayModeLoaderHelper") {}
};

/// Refreshes the player's data for a room that is entered in place of the lobby.
class RoomLoaderHelper : public Core::GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;
    void PreReleaseDelegate() override;

    template <class Step>
    static void Describe(Engine::Type<Step>&) {}

protected:
    explicit RoomLoaderHelper(std::string_view name) : _name(name) {}

private:
    std::string_view _name;
};

class TVRoomLoaderHelper : public RoomLoaderHelper {
public:
    TVRoomLoaderHelper() : RoomLoaderHelper("TVRoomLoaderHelper") {}
};

class BroadcastRoomLoaderHelper : public RoomLoaderHelper {
public:
    BroadcastRoomLoaderHelper() : RoomLoaderHelper("BroadcastRoomLoaderHelper") {}
};

/// Opens scenes that are chosen at run time over those of its state, and closes them with it.
class DynamicSceneLoader : public Core::GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;
    void PreReleaseDelegate() override;

protected:
    virtual std::vector<std::string> DynamicSceneList() const = 0;
};

/// The scene of the story's picked section.
class ScenarioBattleSceneLoader : public DynamicSceneLoader {
public:
    static void Describe(Engine::Type<ScenarioBattleSceneLoader>&) {}

private:
    std::vector<std::string> DynamicSceneList() const override;
};

/// A battle's state: the art scene that was chosen for this battle takes the place of its first scene.
class GameplayDataLoadEvent : public Core::GameDataLoadEvent {
public:
    void OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    static void Describe(Engine::Type<GameplayDataLoadEvent>& type) { type.Inherit<GameDataLoadEvent>(); }

protected:
    void ChangeScene() override;

private:
    void RestoreFirstScene();

    std::string _cachedArtSceneName;  // the state's own, while another stands in its place
};

}  // namespace Tavro::Gameplay::Halvane
