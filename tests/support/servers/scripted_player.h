#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/tracked.h"
#include "records/presence_records.h"
#include "records/room_records.h"
#include "support/servers/local_world.h"

namespace Tavro::DevServer {

/// Another player in a test's world: online without a socket, and answered inside the call. In a battle it reports its
/// scene as loaded and otherwise does what it is told. It is offline after a restart of the servers.
class ScriptedPlayer : public Foundation::Tracked {
public:
    using Parameters = std::optional<Params>;

    struct Message {
        SubsystemCategory Category;
        int16_t Code;
        Params Content;
    };

    /// Signs in; adds a regular player of that name if there is none.
    ScriptedPlayer(LocalWorld& world, const std::string& name);
    ~ScriptedPlayer();

    const int64_t Id;
    /// All that the server has sent, but the ticks.
    std::vector<Message> Heard;
    int32_t TicksHeard = 0;

    /// Sends a request, and returns the ack of its answer: the first value, also of a record; -1 without one.
    int32_t Ask(SubsystemCategory category, auto code, Parameters parameters = std::nullopt) {
        return Send(category, static_cast<int16_t>(code), std::move(parameters));
    }
    /// A request of the guild, room or presence service, whose records tell their own code.
    template <class R>
    int32_t Ask(const R& record) {
        return Ask(CategoryOf(record.OpCode), record.OpCode, PayloadOf(record));
    }
    /// Posts a text to a channel, or to the board of the player's guild.
    void Say(int64_t boardId, const std::string& text);
    /// In the running battle; the place is in field units.
    void PlayCard(int32_t handIndex, float x, float y);
    /// Ends the session.
    void Leave();

    /// The last message of that kind, or null.
    const Params* Last(SubsystemCategory category, auto code) const {
        return Find(category, static_cast<int16_t>(code));
    }
    /// Its record; throws std::runtime_error when none has come.
    template <class R>
    R Last(SubsystemCategory category, auto code) const {
        const Params* content = Last(category, code);
        std::optional<R> record;
        if (!content || !Gameplay::Payload::RecordPayload<R>::ParsePayload(*content, record) || !record)
            throw std::runtime_error(Foundation::Format("No {0} has come.", Foundation::ShortTypeName<R>()));
        return *record;
    }

private:
    class Line;

    static SubsystemCategory CategoryOf(HV::HVGuildProxyCommand) { return SubsystemCategory::HVGuildSystem; }
    static SubsystemCategory CategoryOf(HV::HVPvpRoomProxyCommand) { return SubsystemCategory::PvpRoomSystem; }
    static SubsystemCategory CategoryOf(HV::HVPlayerActivityProxyCommand) {
        return SubsystemCategory::HVPlayerActivitySystem;
    }

    int32_t Send(SubsystemCategory category, int16_t code, Parameters parameters);
    void SendControl(int16_t code, const Params& parameters);
    const Params* Find(SubsystemCategory category, int16_t code) const;
    void OnEvent(const Params& event);
    void Update();

    LocalWorld& _world;
    const std::shared_ptr<Line> _line;
    int64_t _lastSent = 0, _lastHeard = 0, _lastAcknowledged = 0, _battleUid = 0;
    bool _isLoading = false;
};

}  // namespace Tavro::DevServer
