/*
 * Tracks which head icons the player owns and which one is shown. A choice is shown at once and
 * the former picture is kept aside until the answer confirms or refuses it. Table ids become
 * picture names through the avatar table, which is loaded on first need, so OnSelect may come
 * later than the call. HeadIconAdapter feeds in the id from the player's record at start and on
 * later updates.
 */
#include "services/agents/head_icon_agent.h"

#include <utility>

#include "records/subsystem_category.h"
#include "services/agents/misc_data_agent.h"
#include "services/console/console_line.h"
#include "tables/account_rows.h"

namespace Tavro::Gameplay::Halvane {

HVHeadIconAgent::HVHeadIconAgent() : GameAgent(SubsystemCategory::HVHeadIconSystem) {
    using namespace HeadIconCode;
    using namespace HVHeadIconPayload;
    Handle({
        Answer<Resp>(RespRetrieve, "OnRespRetrieve"),
        Answer<Resp>(RespRead, "OnRespRead"),
        Answer<Resp>(RespSelect, "OnRespSelect", &HVHeadIconAgent::OnRespSelect),
        Record(EventRetrieve, "OnEventRetrieve", &HVHeadIconAgent::OnEventRetrieve),
        Values(EventAdd, "OnEventAdd", &HeadIconId::Parse, &HVHeadIconAgent::OnEventAdd)
            .Complaining("HVHeadIconPayload.HeadIconId failed"),
    });
}

void HVHeadIconAgent::OnInit() {
    HeadIconAdapter::Init();
    GameAgent::OnInit();
}

void HVHeadIconAgent::ForgetPlayer() {
    _currentIcon.clear();
    _formerIcon.reset();
    _currentIconTableId = 0;
    _headIconInfos.clear();
}

void HVHeadIconAgent::SendReqRetrieve() { Request(HeadIconCode::ReqRetrieve, "[HVHeadIconAgent.SendReqRetrieve]"); }
void HVHeadIconAgent::SendReqRead() { Request(HeadIconCode::ReqRead, "[HVHeadIconAgent.SendReqRead]"); }

void HVHeadIconAgent::SendReqSelect(int32_t headIconId) {
    // Taken before SetCurrentIconTableId, which clears _formerIcon and may change _currentIcon. If
    // A is shown and B, then C are chosen before an answer, A is still the one to return to.
    const std::string former = _formerIcon.value_or(_currentIcon);
    SetCurrentIconTableId(headIconId);
    _formerIcon = former;
    Request(HeadIconCode::ReqSelect, HVHeadIconPayload::HeadIconId::Create(headIconId),
            "[HVHeadIconAgent.ReqSelect] headIconId = {0}", headIconId);
}

void HVHeadIconAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqRetrieve", this, &HVHeadIconAgent::SendReqRetrieve)
        .On("ReqRead", this, &HVHeadIconAgent::SendReqRead)
        .On("ReqSelect", this, &HVHeadIconAgent::SendReqSelect);
}

void HVHeadIconAgent::OnRespSelect(HVHeadIconAck ack) {
    // Empty when SetCurrentIconTableId was called during the wait, for example by a record update.
    // A refusal then leaves the picture alone.
    const std::optional<std::string> former = std::exchange(_formerIcon, std::nullopt);
    if (ack == HVHeadIconAck::Success) return UpdateCurrentHeadIcon();
    _currentIconTableId = 0;
    Log().Error("[HVHeadIconAgent.OnRespSelect] Fail! ackCode = {0}", ack);
    if (!former) return;
    _currentIcon = *former;
    OnSelect(_currentIcon);
}

void HVHeadIconAgent::OnEventRetrieve(const HVHeadIconListInfoData& icons) {
    Log().Debug("[HVHeadIconAgent.OnEventRetrieve] {0} data", icons.DataList.size());
    _headIconInfos = icons.DataList;
    OnUpdateHeadIcons();
}

void HVHeadIconAgent::OnEventAdd(int32_t headIconId) {
    Log().Debug("[HVHeadIconAgent.OnEventAdd] {0} added", headIconId);
    const HVHeadIconInfoData icon{.HeadIconId = headIconId};
    _headIconInfos.push_back(icon);
    OnNewIcon(icon);
}

void HVHeadIconAgent::SetCurrentIconTableId(int32_t id) {
    _formerIcon.reset();
    _currentIconTableId = id;
    // An id of 0 or less is stored without a lookup, so the picture stays and OnSelect isn't
    // raised.
    if (id > 0) UpdateCurrentHeadIcon();
}

void HVHeadIconAgent::UpdateCurrentHeadIcon() {
    using AttributeData::IconAvatarSoParser;
    if (IconAvatarSoParser::IsLoaded()) return LookUpCurrentIcon();
    // The reference is tested because the agent may be gone when loading ends. The lookup reads
    // the id at that time, so a choice made meanwhile is the one shown.
    IconAvatarSoParser::LoadSO([self = Foundation::Ref<HVHeadIconAgent>(this)] {
        if (self) self->LookUpCurrentIcon();
    });
}

void HVHeadIconAgent::LookUpCurrentIcon() {
    const auto* table = AttributeData::IconAvatarSoParser::Instance();
    if (const auto* row = table ? table->TryGetData(_currentIconTableId) : nullptr) {
        _currentIcon = row->IconId;
        OnSelect(_currentIcon);
    } else {
        Log().Error("[HVHeadIconAgent.UpdateCurrentHeadIcon] Can't find data. Id:{0}", _currentIconTableId);
        // The id is dropped but _currentIcon keeps the last known picture, and listeners hear
        // nothing.
        _currentIconTableId = 0;
    }
}

void HeadIconAdapter::Init() {
    // Run once by hand, as subscribing alone would miss a record that is already there.
    OnMiscDataUpdate();
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(&OnMiscDataUpdate);
}

void HeadIconAdapter::OnMiscDataUpdate() {
    if (const auto* record = HVMiscDataAgent::Instance().MiscInfoData())
        HVHeadIconAgent::Instance().SetCurrentIconTableId(record->SelectedHeadIconId);
}

}  // namespace Tavro::Gameplay::Halvane
