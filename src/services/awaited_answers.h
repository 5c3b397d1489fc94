#pragma once

#include <compare>
#include <cstdint>
#include <map>
#include <vector>

#include "engine/canvas/control.h"
#include "foundation/clock.h"
#include "foundation/event.h"

namespace Tavro::Gameplay::Halvane {

/// A service of the game server, and one of its commands.
struct RequestId {
    uint8_t Service;
    int16_t Code;
    auto operator<=>(const RequestId&) const = default;
};

/// The requests that the server still has to answer. A wait ends with the answer, with the session, or once no lost
/// connection could still hold the answer up.
class AwaitedAnswers : public Foundation::Tracked {
public:
    AwaitedAnswers();
    static AwaitedAnswers& Current();

    void Begin(RequestId request);
    void End(RequestId request) { _deadlines.erase(request); }
    bool Has(RequestId request) const;

    Foundation::Event<> OnBegin;

private:
    std::map<RequestId, Foundation::Clock::Duration> _deadlines;
};

/// Locks the control of its object as long as one of its requests is awaited.
class AnswerLock : public Engine::Component {
public:
    void Add(RequestId request);

    static void Describe(Engine::Type<AnswerLock>&) {}

private:
    void OnCreate() override;
    void OnEnable() override { Check(); }
    void OnUpdate() override { Check(); }
    void Check();

    std::vector<RequestId> _requests;
};

}  // namespace Tavro::Gameplay::Halvane
