#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/routine.h"
#include "foundation/event.h"
#include "services/login/login_messages.h"

namespace Tavro::GameModel::LoginSystem {

/// One step of the login: it is entered, updated in every frame, reports once, and is left.
class IState {
public:
    using Report = Foundation::Handler<void(bool isSuccess)>;

    virtual ~IState() = default;
    virtual std::string_view Name() const = 0;
    /// It may report inside this call.
    virtual void OnEnter(Report onStateFinish) = 0;
    virtual void OnUpdate(float seconds) = 0;
    virtual void OnExit() = 0;
};

/// What all steps share: reporting, telling the player of a failure, and giving up on a server that says nothing.
class StateBase : public IState, public Foundation::Tracked {
public:
    /// Of frame time.
    static constexpr float TimeoutSeconds = 15;

    void OnEnter(Report onStateFinish) final;
    void OnUpdate(float seconds) override;
    void OnExit() override {}

protected:
    virtual void Begin() = 0;

    /// Reports that result for this entry, whenever it is called: once the state was left, it does nothing.
    Foundation::Handler<void()> GetStateFinishEvent(bool isStateSuccess) const;
    void Finish(bool isStateSuccess);
    /// Fails when the player has confirmed the message.
    void Fail(MessageTitle title, const std::string& content);

    /// Fails with the time-out message unless the state reports, fails or stops waiting in time.
    void WaitForServer() { _waited = 0.0f; }
    void StopWaiting() { _waited.reset(); }

private:
    Report _onStateFinish;
    std::optional<float> _waited;
};

/// Runs states one after another, up to the first that fails. There is one run at a time: a new one ends the last.
class StateProcess {
public:
    /// With the state that failed, or the last one.
    using Finished = Foundation::Handler<void(bool isSuccess, IState* state)>;

    ~StateProcess() { Cancel(); }

    Engine::Routine StartStatesProcess(Finished onFinish, std::vector<std::shared_ptr<IState>> states);
    /// Leaves the state that is running; its run ends without a word.
    void Cancel();

private:
    struct Run;
    static Engine::Routine Steps(std::shared_ptr<Run> run, Finished onFinish,
                                 std::vector<std::shared_ptr<IState>> states);

    std::shared_ptr<Run> _run;
};

}  // namespace Tavro::GameModel::LoginSystem
