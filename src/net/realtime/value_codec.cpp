/*
 * Turns parameter dictionaries into bytes and back. Writer puts a type byte before each value and
 * reports failure with false; Reader takes the same steps in the same order and throws a
 * DecodeError for what it can't accept. Both look registered types up in CustomTypes, one table
 * for the process that a listener fills and a lock guards. Nested dictionaries call Write or Read
 * again, and the depth that each side counts bounds this recursion. Type bytes follow the order of
 * Value::Plain, so changing that order changes the format.
 */
#include "net/realtime/value_codec.h"

#include <algorithm>
#include <any>
#include <limits>
#include <memory>
#include <shared_mutex>

#include "net/realtime/serialize_helper.h"

namespace Tavro::Framework {

using namespace Foundation;
using Gameplay::Payload::BinaryReader;
using Gameplay::Payload::BinaryWriter;
using Gameplay::Payload::DecodeError;

namespace {

// The outermost dictionary counts too: 16 levels pass and a 17th fails, for Writer and Reader
// alike.
constexpr int DeepestNesting = 16;

/// The type byte of a built-in value is its place in Value::Plain. A registered type has one byte for single values and
/// one for arrays, each followed by its own code.
constexpr uint8_t CustomValue = std::variant_size_v<Value::Plain> - 1;
constexpr uint8_t CustomArray = CustomValue + 1;
static_assert(CustomValue == 15, "A new kind of value changes what is on the wire: raise the protocol's version.");

/// What the registry has told so far. Types may be registered by any thread.
class CustomTypes {
public:
    using Info = std::shared_ptr<const SerializeInfo>;

    static CustomTypes& Instance() {
        // Must come first, as the subscription takes its address. Both are set up once, even when
        // several threads call.
        static CustomTypes types;
        [[maybe_unused]] static const bool subscribed =
            (SerializeHelper::SubscribeRegistrationListener({&types, &CustomTypes::Add}), true);
        return types;
    }

    Info Find(uint8_t code) const {
        return FindIf([code](const SerializeInfo& info) { return info.TypeCode == code; });
    }
    Info Find(std::type_index type) const {
        return FindIf([type](const SerializeInfo& info) { return info.ValueType == type || info.ArrayType == type; });
    }

private:
    void Add(const SerializeInfo& info) {
        const std::unique_lock lock(_lock);
        _types.push_back(std::make_shared<SerializeInfo>(info));
    }

    template <class Test>
    Info FindIf(Test test) const {
        // The pointer returned stays valid once the lock is released, even when Add makes the
        // vector move its elements. Of two matching entries the one added first is returned.
        const std::shared_lock lock(_lock);
        const auto found = std::ranges::find_if(_types, [&](const Info& info) { return test(*info); });
        return found == _types.end() ? nullptr : *found;
    }

    mutable std::shared_mutex _lock;
    std::vector<Info> _types;
};

class Writer {
public:
    explicit Writer(BinaryWriter& out) : _out(out) {}

    bool Write(const Params& parameters) {
        if (_depth == DeepestNesting) return false;
        ++_depth;
        _out.Write(static_cast<int16_t>(parameters.size()));
        // Stops at the first value that can't travel; what was written up to there stays in the
        // writer.
        const bool written = std::ranges::all_of(parameters, [this](const Params::Entry& entry) {
            _out.Write(entry.Key);
            return Write(entry.Content);
        });
        --_depth;
        return written;
    }

private:
    bool Write(const Value& value) {
        const auto& plain = value.AsPlain();
        if (plain.index() == CustomValue) return WriteCustom(value, std::get<std::any>(plain).type());
        _out.Write(static_cast<uint8_t>(plain.index()));
        return std::visit([this](const auto& content) { return WriteContent(content); }, plain);
    }

    bool WriteContent(std::monostate) { return true; }
    // Only gives std::visit an overload for this alternative: Write sends such values to
    // WriteCustom before it visits.
    bool WriteContent(const std::any&) { return false; }
    bool WriteContent(const Params& parameters) { return Write(parameters); }
    bool WriteContent(const Bytes& bytes) {
        if (!WriteCount(bytes.size())) return false;
        _out.WriteBytes(bytes);
        return true;
    }
    template <class T>
    bool WriteContent(const std::vector<T>& items) {
        if (!WriteCount(items.size())) return false;
        for (const T& item : items)
            _out.Write(item);
        return true;
    }
    template <class T>
    bool WriteContent(const T& single) {
        _out.Write(single);
        return true;
    }

    bool WriteCount(size_t count) {
        if (count > std::numeric_limits<int32_t>::max()) return false;
        _out.Write(static_cast<int32_t>(count));
        return true;
    }

    // Example: an array of two items that serialize to 3 and 5 bytes becomes 16, the type's code,
    // 2, 3 and three bytes, 5 and five bytes. A single value becomes 15, the code, its size and
    // its bytes.
    bool WriteCustom(const Value& value, const std::type_info& type) {
        const auto info = CustomTypes::Instance().Find(type);
        if (!info) return false;
        const bool isArray = info->ArrayType == type;
        _out.Write(isArray ? CustomArray : CustomValue);
        _out.Write(info->TypeCode);
        if (!isArray) return WriteContent(info->Serializer(value));
        const auto items = info->Split(value);
        return WriteCount(items.size()) &&
               std::ranges::all_of(items, [&](const Value& item) { return WriteContent(info->Serializer(item)); });
    }

    BinaryWriter& _out;
    int _depth = 0;
};

class Reader {
public:
    explicit Reader(BinaryReader& in) : _in(in) {}

    void Read(Params& parameters) {
        if (_depth == DeepestNesting) throw DecodeError("Dictionaries are nested too deeply.");
        ++_depth;
        int16_t count = 0;
        _in.Read(count);
        // Keys are single bytes and none may come twice, so 256 entries are the most there can be.
        if (count < 0 || count > 256) throw DecodeError("A dictionary can't have that count.");
        for (; count > 0; --count) {
            uint8_t key = 0;
            _in.Read(key);
            if (parameters.Contains(key)) throw DecodeError("A dictionary has a key twice.");
            parameters.Set(key, ReadValue());
        }
        --_depth;
    }

private:
    Value ReadValue() {
        uint8_t type = 0;
        _in.Read(type);
        if (type == CustomValue || type == CustomArray) return ReadCustom(type == CustomArray);
        return ReadPlain(type, std::make_index_sequence<CustomValue>());
    }

    /// Tries the built-in types until the one with the number comes.
    template <size_t... I>
    Value ReadPlain(uint8_t type, std::index_sequence<I...>) {
        Value value;
        // For type 3, the comparisons with 0, 1 and 2 fail, the one with 3 reads the content, and
        // the true after the comma ends the chain. Types above 16 match none.
        const bool known =
            ((type == I && (value = ReadContent<std::variant_alternative_t<I, Value::Plain>>(), true)) || ...);
        if (!known) throw DecodeError("A value has an unknown type.");
        return value;
    }

    template <class T>
    Value ReadContent() {
        if constexpr (std::is_same_v<T, std::monostate>) {
            return nullptr;
        } else {
            T content{};
            // The overload follows from the type: a nested dictionary comes back to Read(Params&)
            // and its depth check.
            Read(content);
            return content;
        }
    }

    void Read(Bytes& bytes) {
        const auto taken = _in.ReadBytes(_in.ReadCount());
        bytes.assign(taken.begin(), taken.end());
    }
    template <class T>
    void Read(std::vector<T>& items) {
        // No room is reserved for the count, which comes from the sender; the vector grows as
        // items are really read.
        for (size_t count = _in.ReadCount(); count > 0; --count) {
            T item{};
            _in.Read(item);
            items.push_back(std::move(item));
        }
    }
    template <class T>
    void Read(T& single) {
        _in.Read(single);
    }

    Value ReadCustom(bool isArray) {
        uint8_t code = 0;
        _in.Read(code);
        const auto info = CustomTypes::Instance().Find(code);
        if (!info) throw DecodeError("A value has an unregistered type.");
        // Each item is cut out by its own size first, so a Deserializer gets no bytes of its
        // neighbours.
        const auto readOne = [&] { return info->Deserializer(_in.ReadBytes(_in.ReadCount())); };
        if (!isArray) return readOne();
        std::vector<Value> items;
        for (size_t count = _in.ReadCount(); count > 0; --count)
            items.push_back(readOne());
        return info->Join(items);
    }

    BinaryReader& _in;
    int _depth = 0;
};

}  // namespace

bool WriteParams(BinaryWriter& writer, const Params& parameters) { return Writer(writer).Write(parameters); }

// Bytes after the dictionary stay in the reader for the caller.
Params ReadParams(BinaryReader& reader) {
    Params parameters;
    Reader(reader).Read(parameters);
    return parameters;
}

}  // namespace Tavro::Framework
