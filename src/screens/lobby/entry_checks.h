#pragma once

#include <string>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "foundation/event.h"

// What is shown first when the player arrives in the lobby. The checks and their order:
// content/lobby/entry_checks.json.
namespace Tavro::Gameplay::Halvane {

class UIMessageHelper;

/// Decides whether a screen has to be shown, and shows it.
class IChecker {
public:
    virtual ~IChecker() = default;
    /// Calls back once the screen has gone.
    virtual void Open(Foundation::Handler<void()> onClose) = 0;
    /// Answers once, now or later.
    virtual void Check(Foundation::Handler<void(bool)> isNeedOpen) = 0;
};

/// A check that waits for its data, however long that takes, and whose screen is an additive scene.
class CheckerBase : public Engine::Component, public IChecker {
public:
    std::string LoadSceneName;

    void Open(Foundation::Handler<void()> onClose) override;
    void Check(Foundation::Handler<void(bool)> isNeedOpen) override;

    static void Describe(Engine::Type<CheckerBase>& type);

protected:
    /// What the decision needs has arrived.
    virtual bool FinishWaiting() const = 0;
    /// Asked only then.
    virtual bool ShowUI() const = 0;

private:
    Engine::Routine AnswerWhenReady(Foundation::Handler<void(bool)> isNeedOpen);
    void OnSceneGone(const std::string& name);

    Foundation::Handler<void()> _onClose;
};

/// Runs the checks one after the other when the lobby has loaded; each screen stays until the player closes it.
class UILobbyEnterSequence : public Engine::Component {
public:
    /// Goes on with the next check.
    void CheckAndOpen();
    /// From the first one again.
    void ReCheckAndOpen();

    static void Describe(Engine::Type<UILobbyEnterSequence>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    std::vector<std::string> _openStates{"Lobby"};  // of the flow; in any other nothing is checked
    std::vector<Engine::Ref<CheckerBase>> _openSequence;
    size_t _index = 0;
    Engine::Ref<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;
};

/// Unread announcements, once a day. It waits for the answer that the lobby's announcement button asks for.
class UIAnnounceChecker : public CheckerBase {
public:
    /// The setting that holds the day on which they were last shown.
    static constexpr char DailyAnnouncementDisplay[] = "DailyAnnouncementDisplay";
    static void MarkShownToday();

    void Open(Foundation::Handler<void()> onClose) override;

    static void Describe(Engine::Type<UIAnnounceChecker>& type) { type.Inherit<CheckerBase>(); }

private:
    void OnStart() override;
    bool FinishWaiting() const override { return _isResponsed; }
    bool ShowUI() const override;

    bool _isResponsed = false, _showedToday = false;
};

/// The newcomer's sign-in, while one of its days is due.
class UIWeeklyLoginChecker : public CheckerBase {
public:
    static constexpr int WeeklyCount = 7;

    static void Describe(Engine::Type<UIWeeklyLoginChecker>& type) { type.Inherit<CheckerBase>(); }

private:
    void OnStart() override;
    bool FinishWaiting() const override { return _checked; }
    bool ShowUI() const override;

    bool _checked = false;
};

}  // namespace Tavro::Gameplay::Halvane
