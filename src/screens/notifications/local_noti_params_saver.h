#pragma once

#include "screens/notifications/local_notifications.h"

namespace Tavro::Gameplay::Halvane {

/// Keeps a reminder in the settings, as five values. `immediately` flushes them.
class LocalNotiParamsSaver {
public:
    static void Save(const std::string& key, const LocalNotiParams& params, bool immediately);
    /// Without a sound date it has the earliest one, and an error is logged.
    static LocalNotiParams Load(const std::string& key);
    static void Delete(const std::string& key, bool immediately);

    static void Save(int32_t id, const LocalNotiParams& params, bool immediately) {
        Save(std::to_string(id), params, immediately);
    }
    static LocalNotiParams Load(int32_t id) { return Load(std::to_string(id)); }
    static void Delete(int32_t id, bool immediately) { Delete(std::to_string(id), immediately); }

    /// Flushes the settings.
    static void Execute();
};

}  // namespace Tavro::Gameplay::Halvane
