#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Spreads its visible children evenly across its width, each in the middle of its share.
class UISortObj : public Engine::Component {
public:
    void SortObject() { SortAllChildBalance(); }
    void SortAllChildBalance();

    static void Describe(Engine::Type<UISortObj>& type);

private:
    void OnStart() override { SortObject(); }
};

}  // namespace Tavro::Gameplay::Halvane
