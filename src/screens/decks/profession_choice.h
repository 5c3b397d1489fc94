#pragma once

#include <optional>

#include "records/battle_enums.h"
#include "records/card_records.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/view/ui_base.h"

namespace Tavro::Framework {
class SceneAdditiveHelper;
}

namespace Tavro::Gameplay::Halvane {

/// The deck with which a player of that profession starts, for the lowest free slot; without one its id is -1.
HVDeckInfoData NewStartingDeck(HVProfession profession);

/// Chooses the profession of a deck that has no slot yet. The deck stands in the card agent's list, filled with the
/// profession's starting cards, where the deck editor finds it.
class UIProfessionHelper : public UIHelper {
public:
    /// While a saved deck is edited it makes none, and the choices do nothing.
    void Start() override;
    void SetProfessionID(int32_t profession);
    /// Drops the new deck.
    void Back(Framework::SceneAdditiveHelper* exit);

    static void Describe(Engine::Type<UIProfessionHelper>& type);

protected:
    void BeginDeck(int32_t deckId, HVProfession profession);

    std::optional<HVDeckInfoData> _deckInfo;

private:
    Engine::Ref<Engine::LocalisedText> _professionName, _professionDesc;
    Engine::Ref<Engine::CanvasImage> _professionAttribute1, _professionAttribute2, _professionFigure;
};

/// The same for an empty slot. It goes on to the editor once the server has the deck.
class UILobbyCardEditorCharacterSelectHelper : public UIProfessionHelper {
public:
    void Start() override;
    void Confirm(Framework::SceneAdditiveHelper* forward);

    static void Describe(Engine::Type<UILobbyCardEditorCharacterSelectHelper>& type);

private:
    void OnRespDeck(HVCardAck ack);

    HVProfession _startProfession = HVProfession::SwordMan;
    bool _hasSend = false;
    Engine::Ref<Framework::SceneAdditiveHelper> _pendingForward;
};

}  // namespace Tavro::Gameplay::Halvane
