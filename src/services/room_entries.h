#pragma once

#include "engine/core/component.h"

/// Switches for a screen's controls: each takes the game flow into one of the rooms, or out of it.
namespace Tavro::Gameplay::Halvane {

class EnterBroadcastRoomHelper : public Engine::Component {
public:
    void EnterBroadcastRoom(bool enter);
    static void Describe(Engine::Type<EnterBroadcastRoomHelper>& type);
};

class EnterMatchRoomHelper : public Engine::Component {
public:
    void EnterMatchRoom(bool enter);
    static void Describe(Engine::Type<EnterMatchRoomHelper>& type);
};

class EnterTVRoomHelper : public Engine::Component {
public:
    void EnterTVRoom(bool enter);
    static void Describe(Engine::Type<EnterTVRoomHelper>& type);
};

}  // namespace Tavro::Gameplay::Halvane
