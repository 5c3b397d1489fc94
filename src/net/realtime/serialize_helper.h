#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <typeindex>
#include <vector>

#include "foundation/event.h"
#include "foundation/value.h"

namespace Tavro::Framework {

using SerializeHandler = std::function<Foundation::Bytes(const Foundation::Value& value)>;
using DeserializeHandler = std::function<Foundation::Value(std::span<const uint8_t> bytes)>;

/// How one registered type travels as a value of a parameter dictionary, alone or in an array.
struct SerializeInfo {
    std::type_index ValueType, ArrayType;
    uint8_t TypeCode;
    SerializeHandler Serializer;
    DeserializeHandler Deserializer;
    /// The items of an array of the type, and the array of such items.
    std::function<std::vector<Foundation::Value>(const Foundation::Value& array)> Split;
    std::function<Foundation::Value(const std::vector<Foundation::Value>& items)> Join;
};

using RegistrationListener = Foundation::Handler<void(const SerializeInfo&)>;

/// The types of our own that parameter dictionaries can carry, each under a code of one byte. What is registered stays.
class SerializeHelper {
public:
    /// False when one of the two functions is missing, or the type or the code is taken. A deserializer throws a
    /// DecodeError when the bytes don't hold a value.
    template <class T>
    static bool RegisterCustomTypeHandler(uint8_t typeCode, Foundation::Bytes (*serializer)(const T&),
                                          T (*deserializer)(std::span<const uint8_t>)) {
        if (!serializer || !deserializer) return false;
        return Register(
            {typeid(T), typeid(std::vector<T>), typeCode,
             [serializer](const Foundation::Value& value) { return serializer(*value.Get<T>()); },
             [deserializer](std::span<const uint8_t> bytes) { return Foundation::Value(deserializer(bytes)); },
             &SplitArray<T>, &JoinArray<T>});
    }

    /// Tells the listener at once of every type registered so far, and from then on of each new one. It must not call
    /// back. Subscribing it again changes nothing.
    static void SubscribeRegistrationListener(const RegistrationListener& listener);

private:
    static bool Register(SerializeInfo info);

    template <class T>
    static std::vector<Foundation::Value> SplitArray(const Foundation::Value& array) {
        const auto& items = *array.Get<std::vector<T>>();
        return std::vector<Foundation::Value>(items.begin(), items.end());
    }
    template <class T>
    static Foundation::Value JoinArray(const std::vector<Foundation::Value>& items) {
        std::vector<T> array;
        array.reserve(items.size());
        for (const auto& item : items)
            array.push_back(*item.Get<T>());
        return array;
    }
};

}  // namespace Tavro::Framework
