#include "services/login/plugins/identity_service.h"

#include "engine/device/device.h"
#include "framework/delay_do_helper.h"

namespace Tavro::Foundation::Satellite {

namespace {

class ProfileIdentityService final : public IIdentityService, public Tracked {
public:
    explicit ProfileIdentityService(std::string fact) : _fact(std::move(fact)) {}

    bool IsAvailable() const override { return !ProfileOfTheUser().IsNull(); }
    void Initialize(const std::string&, Handler<void()> onDone, Handler<void(bool)> onGameShown) override {
        _onGameShown = std::move(onGameShown);
        Later([this, onDone] {
            _isInitialized = true;
            onDone.Notify();
        });
    }
    bool IsInitialized() const override { return _isInitialized; }

    void LogIn(const std::vector<std::string>&, Answer answer) override {
        _onGameShown.Notify(false);
        Later([this, answer] {
            _onGameShown.Notify(true);
            _user = ProfileOfTheUser();
            const std::string id = _user["id"].AsString();
            answer.Notify(id.empty() ? Json() : Json::Object{{"user_id", id}, {"access_token", "device:" + id}});
        });
    }
    void Get(const std::string&, Answer answer) override {
        Later([this, answer] { answer.Notify(Json(_user)); });
    }
    void LogOut() override { _user = nullptr; }

private:
    void Later(std::function<void()> action) { Framework::DelayDoHelper::DelayDoAction({this, std::move(action)}); }

    Json ProfileOfTheUser() const {
        try {
            return Json::Parse(Engine::Device::Current().Fact(_fact));
        } catch (const JsonError&) {
            return {};
        }
    }

    const std::string _fact;
    bool _isInitialized = false;
    Handler<void(bool)> _onGameShown;
    Json _user;
};

}  // namespace

std::unique_ptr<IIdentityService> IdentityServiceOfTheDevice(std::string fact) {
    return std::make_unique<ProfileIdentityService>(std::move(fact));
}

}  // namespace Tavro::Foundation::Satellite
