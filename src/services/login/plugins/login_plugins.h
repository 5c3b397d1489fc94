#pragma once

#include <memory>
#include <string_view>

#include "foundation/enum_names.h"
#include "foundation/event.h"
#include "foundation/json.h"

namespace Tavro::Foundation::Satellite {

/// The outside services with whose identity one may sign in.
TAVRO_ENUM(LoginSociety, int32_t, Guest = 0, Facebook = 1, Google = 2, GameCenter = 3, Zuzuro = 4, Dize = 5)

/// An object with "UID" and whatever else the service tells; null when the sign-in failed or was given up.
using ThirdLoginResultDel = Handler<void(const Json& result)>;

/// The plug-in for one outside service.
class SatelliteLogin : public Tracked {
public:
    virtual ~SatelliteLogin() = default;

    /// Whether a sign-in can succeed on this device.
    virtual bool IsAvailable() const { return true; }
    /// Calls back once, on the main thread.
    virtual void Login(ThirdLoginResultDel callback) = 0;
    /// Of the last sign-in; false and null for a name that it doesn't know.
    virtual bool GetProperty(std::string_view /*propertyName*/, Json& value) const {
        value = nullptr;
        return false;
    }
    virtual bool SetProperty(std::string_view /*propertyName*/, const Json& /*value*/) { return false; }
};

/// Stands for a service without a plug-in.
class NullLogin final : public SatelliteLogin {
public:
    bool IsAvailable() const override { return false; }
    void Login(ThirdLoginResultDel callback) override { callback.Notify(Json()); }
};

/// The running game's plug-ins.
struct LoginPlugins {
    /// The first one for a service stays.
    static void RegisterPlugin(LoginSociety society, std::shared_ptr<SatelliteLogin> plugin);
    static std::shared_ptr<SatelliteLogin> GetInstance(LoginSociety society);
};

}  // namespace Tavro::Foundation::Satellite
