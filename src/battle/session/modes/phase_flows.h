#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "framework/message_cmd.h"
#include "framework/message_components.h"

namespace Tavro::Gameplay::Halvane {

/// One phase of a battle on screen. It sends its messages in turn, and after each waits until all who joined that
/// message's collector are ready; a member that has ended counts as ready. In between it opens and closes its scenes.
class BaseFlow : public Engine::Component {
public:
    Engine::Routine Run();
    static void Describe(Engine::Type<BaseFlow>& type);

protected:
    using Messages = std::vector<MessageSystem::Message<MessageSystem::ReadyCollector>>;

    virtual Messages PreRunEventNames() const = 0;
    virtual Messages OnRunEventNames() const = 0;
    virtual Messages PostRunEventNames() const = 0;
    virtual Engine::Routine LoadScene();
    virtual Engine::Routine UnloadScene();

private:
    Engine::Routine BroadcastMessageEvent(Messages messages);
    void CollectCheckReadyAction(MessageSystem::ICheckReady* member);
    const std::vector<std::string>& SceneNames() const;

    std::vector<std::string> _sceneNameList, _sceneNameListAR;
    std::vector<Engine::Ref<MessageSystem::ICheckReady>> CheckReadyList;
};

/// Its scenes come with the battle's; it only closes them.
class BattleOpenFlow : public BaseFlow {
public:
    static void Describe(Engine::Type<BattleOpenFlow>& type) { type.Inherit<BaseFlow>(); }

protected:
    Messages PreRunEventNames() const override { return {MessageSystem::MessageCmd::PreBattleOpening}; }
    Messages OnRunEventNames() const override { return {MessageSystem::MessageCmd::OnBattleOpening}; }
    Messages PostRunEventNames() const override { return {MessageSystem::MessageCmd::PostBattleOpening}; }
    Engine::Routine LoadScene() override;
};

/// Lasts as long as the battle runs.
class BattleFightFlow : public BaseFlow, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override;
    static void Describe(Engine::Type<BattleFightFlow>& type) { type.Inherit<BaseFlow>(); }

private:
    void OnCreate() override;
    Messages PreRunEventNames() const override { return {MessageSystem::MessageCmd::PreBattleFighting}; }
    Messages OnRunEventNames() const override { return {MessageSystem::MessageCmd::OnBattleFighting}; }
    Messages PostRunEventNames() const override { return {MessageSystem::MessageCmd::PostBattleFighting}; }
};

/// Its scenes stay until the battle is left.
class BattleEndFlow : public BaseFlow {
public:
    static void Describe(Engine::Type<BattleEndFlow>& type) { type.Inherit<BaseFlow>(); }

protected:
    Messages PreRunEventNames() const override { return {MessageSystem::MessageCmd::PreBattleEnding}; }
    Messages OnRunEventNames() const override { return {MessageSystem::MessageCmd::OnBattleEnding}; }
    Messages PostRunEventNames() const override { return {MessageSystem::MessageCmd::PostBattleEnding}; }
    Engine::Routine UnloadScene() override;
};

/// Runs the three phases once the battle has started, and then leaves it.
class BattleFlowHelper : public Engine::Component {
public:
    static void LeaveBattle();
    static void Describe(Engine::Type<BattleFlowHelper>& type);

private:
    void OnStart() override;
    /// A battle that is left in its opening must not leave the screen deaf.
    void OnDestroy() override { BlockInput(false); }
    Engine::Routine RunPhases();
    void BlockInput(bool block);

    Engine::Ref<BaseFlow> _openFlow, _fightFlow, _endFlow;
    bool _blocksInput = false;
};

/// Lets any object of a scene take part in a phase's message.
class BattleFlowMessageReceivor : public MessageSystem::MessageReceivorBase<MessageSystem::ReadyCollector>,
                                  public MessageSystem::ICheckReady {
public:
    /// The phase waits for these, one after the other.
    std::vector<std::function<Engine::Routine()>> WaitActionList;

    bool IsReady() const override { return _isReady; }
    static void Describe(Engine::Type<BattleFlowMessageReceivor>& type) { DescribeFields(type); }

private:
    void OnReceiverAction(const MessageSystem::ReadyCollector& collector) override;
    Engine::Routine RunWaitActions();

    bool _isReady = true;
};

}  // namespace Tavro::Gameplay::Halvane
