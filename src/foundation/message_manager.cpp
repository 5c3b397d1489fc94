/*
 * Holds the state that all users of the message bus share, and the parts of it that don't depend
 * on argument types. The templates in the header look up handler chains in the one table defined
 * here, and come here for non-ASCII hashes and for raising errors.
 */
#include "foundation/message_manager.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/text.h"

namespace Tavro::Gameplay::MessageSystem {

Foundation::Event<int32_t, HandlerType> HashMessageManager::OnListenerAddStartEvent,
    HashMessageManager::OnListenerAddEndEvent, HashMessageManager::OnListenerRemoveStartEvent,
    HashMessageManager::OnListenerRemoveEndEvent, HashMessageManager::OnBroadcastingEvent;
Foundation::Event<int32_t> HashMessageManager::OnBroadcastStartEvent, HashMessageManager::OnBroadcastEndEvent;
Foundation::HandlerTable<int32_t> HashMessageManager::_eventHashTable;
std::vector<int32_t> HashMessageManager::_permanentHashList;

Foundation::Event<const MessageName&, HandlerType> MessageManager::OnListenerAddStartEvent,
    MessageManager::OnListenerAddEndEvent, MessageManager::OnListenerRemoveStartEvent,
    MessageManager::OnListenerRemoveEndEvent;
Foundation::Event<const MessageName&> MessageManager::OnBroadcastStartEvent, MessageManager::OnBroadcastEndEvent;

int32_t HashOfUtf16(std::string_view name) {
    // Unsigned, so that overflow wraps. The steps must match StringToHash, or one name could get
    // two numbers: "ab" gives 97 * 31 + 98 = 3105 in both.
    uint32_t hash = 0;
    for (const char16_t unit : Foundation::ToUtf16(name))
        hash = hash * 31 + unit;
    return static_cast<int32_t>(hash);
}

HandlerType HashMessageManager::TryGetListenerType(int32_t hash) {
    const auto* chain = _eventHashTable.Find(hash);
    return chain ? chain->Type() : HandlerType();
}

void HashMessageManager::Cleanup() {
    _eventHashTable.EraseIf([](int32_t hash) {
        // True means erase: the hash isn't marked. Marks outlast the cleanup, and marking a hash
        // twice changes nothing here.
        return std::find(_permanentHashList.begin(), _permanentHashList.end(), hash) == _permanentHashList.end();
    });
}

void HashMessageManager::FailOnType(const Foundation::HandlerChain& chain, HandlerType type) {
    throw std::invalid_argument("The message's listeners take " + chain.Type().Name() + ", not " + type.Name() + ".");
}

void HashMessageManager::FailOnKey() { throw std::out_of_range("Nobody listens to the message."); }

}  // namespace Tavro::Gameplay::MessageSystem
