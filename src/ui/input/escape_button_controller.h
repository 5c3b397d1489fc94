#pragma once

#include <vector>

#include "foundation/tracked.h"

namespace Tavro::Gameplay::Halvane {

class UIInputEventHelper;

/// The stack of those who answer the back key. The first helper makes it, the others reach it through the message bus,
/// and it ends when its stack is empty.
class EscapeButtonController : public Foundation::Tracked {
public:
    /// The running game's, in place of the one before.
    static void Create(UIInputEventHelper& first);
    explicit EscapeButtonController(UIInputEventHelper& first);

    void AddEscapeButton(UIInputEventHelper* helper);
    /// It no longer answers. With a delay below 0 it leaves the stack; after the delay the topmost one answers.
    void RemoveEscapeButton(UIInputEventHelper* helper, float delay);
    void ActiveLast();
    void Dispose();

private:
    std::vector<Foundation::Ref<UIInputEventHelper>> _escapeButtonList;  // the top is last
    bool _isWaiting = false;
};

}  // namespace Tavro::Gameplay::Halvane
