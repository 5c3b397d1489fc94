#pragma once

namespace Tavro::Framework {

/// How many instances of a template are made before anybody asks for one.
struct PoolPreload {
    int Amount = 1;
    bool OverTime = false;  // spread over some frames, after a delay
    int Frames = 2;
    float Delay = 0;  // seconds
};

/// How many instances of a template there may be.
struct PoolLimit {
    bool IsOn = false;
    int Amount = 100;
    bool IsFifo = false;  // at the limit the oldest is taken back for the new one, else there is no new one
};

/// How waiting instances of a template are destroyed again (culling).
struct PoolCull {
    bool IsOn = false;
    int Above = 50;  // of all its instances
    int Delay = 60;  // seconds before each pass
    int MaxPerPass = 5;
};

}  // namespace Tavro::Framework
