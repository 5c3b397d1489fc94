/*
 * Answers questions about AR support and placement, and passes commands to the AR manager. The
 * flags live in the settings store as 1 or 0, so they outlast a screen. Commands are sent by name
 * to the object that FindManagerObject picks, and are dropped when there is none.
 */
#include "screens/ar/ar_ability.h"

#include "engine/core/game.h"
#include "engine/store/settings_store.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/session/ar_device.h"

namespace Tavro::Gameplay::AR {

namespace {

constexpr char FacultyKey[] = "HasARFaculty", AllowanceKey[] = "UserAllowance", CalibrationKey[] = "HasCalibrate";

void WriteFlag(const char* key, bool value) { Engine::SettingsStore::Current().SetInt(key, value ? 1 : 0); }

// The default is worked out only while the key is absent. HasARFaculty therefore keeps its first
// answer until SetHasARFaculty writes another, even if IsSupported would later differ.
bool ReadFlag(const char* key, bool (*atFirst)()) {
    const auto& settings = Engine::SettingsStore::Current();
    if (!settings.Has(key)) WriteFlag(key, atFirst());
    return settings.GetInt(key) > 0;
}

bool SendCommand(std::string_view command, auto... argument) {
    if (!ARAbility::IsSupported()) return false;
    if (Engine::SceneObject* manager = ARAbility::FindManagerObject()) manager->Call(command, argument...);
    return true;
}

}  // namespace

bool ARAbility::IsSupported() {
    return ARDeviceSettingHelper::IsApplicationSupported() && ARDeviceSettingHelper::IsDeviceSupported();
}

const Engine::TypeInfo* ARAbility::ARType() { return Engine::Game::Current().Types.Find(_ARTypeString); }

Engine::SceneObject* ARAbility::FindManagerObject() {
    const Engine::TypeInfo* type = ARType();
    if (!type) return nullptr;
    for (Engine::Component* component : Engine::Game::Current().Scenes.FindAll<Engine::Component>()) {
        // typeid gives the dynamic type, so a class derived from the manager would not match. The
        // first match wins.
        if (type->Index == typeid(*component)) return &component->Object();
    }
    return nullptr;
}

bool ARAbility::HasARFaculty() { return ReadFlag(FacultyKey, &IsSupported); }
void ARAbility::SetHasARFaculty(bool value) { WriteFlag(FacultyKey, value); }

bool ARAbility::UserAllowance() {
    return ReadFlag(AllowanceKey, [] { return true; });
}
void ARAbility::SetUserAllowance(bool value) { WriteFlag(AllowanceKey, value); }

bool ARAbility::HasCalibrate() {
    return ReadFlag(CalibrationKey, [] { return false; });
}
void ARAbility::SetHasCalibrate(bool value) { WriteFlag(CalibrationKey, value); }

// Unsupported reads as no planes, the same as a search that has found nothing yet.
int ARAbility::GetPlaneCount() { return IsSupported() ? ARInitializer::PlaneCounts() : 0; }

void ARAbility::FakePlane() { SendCommand("FakeCalibration"); }
bool ARAbility::AccumulateScaleRate(float scale) { return SendCommand("SetUnitScaleRate", scale); }
bool ARAbility::AccumulateRotate(float angle) { return SendCommand("RotateAngle", angle); }

}  // namespace Tavro::Gameplay::AR
