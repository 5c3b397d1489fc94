#include "screens/notifications/local_noti_params_saver.h"

#include "engine/store/settings_store_extension.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Halvane {
namespace {

constexpr const char* FireDatePrefix = "LocalNoti_FireDate_";
constexpr const char* TitlePrefix = "LocalNoti_Title_";
constexpr const char* ContextPrefix = "LocalNoti_Context_";
constexpr const char* IsRepeatPrefix = "LocalNoti_IsRepeat_";
constexpr const char* IntervalPrefix = "LocalNoti_RepeatInteval_";

}  // namespace

void LocalNotiParamsSaver::Save(const std::string& key, const LocalNotiParams& params, bool immediately) {
    auto& store = Engine::SettingsStore::Current();
    store.SetText(FireDatePrefix + key, std::to_string(params.FireDate.Ticks()));
    store.SetText(TitlePrefix + key, params.Title);
    store.SetText(ContextPrefix + key, params.Context);
    Engine::SettingsStoreExtension::SetBool(IsRepeatPrefix + key, params.IsRepeat);
    store.SetInt(IntervalPrefix + key, static_cast<int32_t>(params.RepeatInterval));
    if (immediately) Execute();
}

LocalNotiParams LocalNotiParamsSaver::Load(const std::string& key) {
    using Foundation::DateTime;
    const auto& store = Engine::SettingsStore::Current();
    const std::string ticksText = store.GetText(FireDatePrefix + key);
    int64_t ticks = 0;
    if (!Foundation::ParseNumber(ticksText, ticks) || ticks < 0 || ticks > DateTime::MaxTicks) {
        Framework::DebugLogger::LogError("[LocalNotiParams][Load] key {0} timeTicksStr {1}", key, ticksText);
        ticks = 0;
    }
    LocalNotiParams params{
        .FireDate = DateTime(ticks, Foundation::DateTimeKind::Local),
        .Title = store.GetText(TitlePrefix + key),
        .Context = store.GetText(ContextPrefix + key),
        .IsRepeat = Engine::SettingsStoreExtension::GetBool(IsRepeatPrefix + key),
        .RepeatInterval = static_cast<LocalNotiParams::RepeatInteval>(store.GetInt(IntervalPrefix + key))};
    Framework::DebugLogger::Log("[LocalNotiParams][Load] key {0} , isRepeat {1}, fireDate {2}", key, params.IsRepeat,
                                params.FireDate);
    return params;
}

void LocalNotiParamsSaver::Delete(const std::string& key, bool immediately) {
    for (const char* prefix : {FireDatePrefix, TitlePrefix, ContextPrefix, IsRepeatPrefix, IntervalPrefix})
        Engine::SettingsStore::Current().Delete(prefix + key);
    if (immediately) Execute();
}

void LocalNotiParamsSaver::Execute() { Engine::SettingsStore::Current().Flush(); }

}  // namespace Tavro::Gameplay::Halvane
