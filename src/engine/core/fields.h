#pragma once

#include <any>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/assets.h"
#include "engine/core/math.h"
#include "engine/core/scene_object.h"
#include "foundation/enum_names.h"
#include "foundation/json.h"
#include "foundation/type_name.h"

namespace Tavro::Engine {

/// A file that can't be understood; the text names it and the place in it.
class ContentError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Where a field is read from: it resolves the names of objects in the same file and says where an error stands.
class FieldReader {
public:
    virtual ~FieldReader() = default;

    /// The object of that name, or at that path, in the file: the nearest to the one that is being read, which is "."
    /// itself. An error when there is none.
    virtual SceneObject* FindObject(const std::string& name) = 0;

    /// The object that the value names; none for null.
    SceneObject* ReadObject(const Foundation::Json& json);

    /// Raises a ContentError that names the file and the place in it.
    [[noreturn]] void Fail(const std::string& problem) const;
    /// The same for a name that isn't known: the error lists those that are.
    [[noreturn]] void Fail(const std::string& problem, std::vector<std::string> known) const;
    [[noreturn]] void FailEnum(const std::string& name, std::span<const Foundation::EnumEntry> known) const;
    [[noreturn]] void FailComponent(const SceneObject& object, const std::string& wanted) const;
    [[noreturn]] void FailAsset(const std::string& path, const std::string& wanted) const;

    /// "ink" of the theme, "ink 30%", or "#1FA7A0".
    Colour ReadColour(const std::string& text) const;

    /// While it lives, errors name this member or item.
    class Within {
    public:
        Within(FieldReader& reader, std::string_view member) : _reader(reader) { reader._place.push_back({member, 0}); }
        Within(FieldReader& reader, size_t item) : _reader(reader) { reader._place.push_back({{}, item}); }
        ~Within() { _reader._place.pop_back(); }
        Within(const Within&) = delete;

    private:
        FieldReader& _reader;
    };

protected:
    /// The file and, if there are any in it, the object.
    virtual std::string Source() const = 0;

private:
    struct Step {
        std::string_view Member;
        size_t Item;
    };
    std::vector<Step> _place;
};

/// A class or plain record with a description.
template <class T>
concept HasDescription = requires(Type<T>& type) {
    T::Describe(type);
};

/// How one kind of field is read from a file, and how the references in it follow a copied tree.
template <class T>
struct FieldTraits;

template <class T>
concept ReadableField = requires(T& value, const Foundation::Json& json, FieldReader& reader) {
    FieldTraits<T>::Read(value, json, reader);
};

/// For kinds of fields without references.
struct PlainField {
    template <class T>
    static void Remap(T&, const CopyMap&) {}
};

template <>
struct FieldTraits<bool> : PlainField {
    static void Read(bool& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsBool()) reader.Fail("true or false expected");
        value = json.AsBool();
    }
};

template <class T>
requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) struct FieldTraits<T> : PlainField {
    static void Read(T& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsInteger() || !std::in_range<T>(json.AsInteger())) reader.Fail("a whole number expected");
        value = static_cast<T>(json.AsInteger());
    }
};

template <class T>
requires std::is_floating_point_v<T>
struct FieldTraits<T> : PlainField {
    static void Read(T& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsNumber()) reader.Fail("a number expected");
        value = static_cast<T>(json.AsNumber());
    }
};

template <>
struct FieldTraits<std::string> : PlainField {
    static void Read(std::string& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsString()) reader.Fail("a text expected");
        value = json.AsString();
    }
};

template <Foundation::NamedEnum T>
struct FieldTraits<T> : PlainField {
    static void Read(T& value, const Foundation::Json& json, FieldReader& reader) {
        const auto parsed = Foundation::ParseEnum<T>(json.AsString());
        if (!parsed) reader.FailEnum(json.AsString(), Foundation::EnumEntries<T>());
        value = *parsed;
    }
};

/// Vectors are arrays of numbers; a four-part one may also be a colour, "ink".
template <int N>
struct FieldTraits<glm::vec<N, float>> : PlainField {
    static void Read(glm::vec<N, float>& value, const Foundation::Json& json, FieldReader& reader) {
        if constexpr (N == 4) {
            if (json.IsString()) {
                value = reader.ReadColour(json.AsString());
                return;
            }
        }
        if (json.Items().size() != N) reader.Fail(std::to_string(N) + " numbers expected");
        for (int i = 0; i < N; ++i)
            FieldTraits<float>::Read(value[i], json.Items()[static_cast<size_t>(i)], reader);
    }
};

/// An object of the same file by name or path; for a component, the first of its type on that object.
template <class T>
struct FieldTraits<Ref<T>> {
    static void Read(Ref<T>& value, const Foundation::Json& json, FieldReader& reader) {
        SceneObject* object = reader.ReadObject(json);
        if constexpr (std::is_same_v<T, SceneObject>) {
            value = object;
        } else {
            value = object ? object->Get<T>() : nullptr;
            if (object && !value) reader.FailComponent(*object, Foundation::ShortTypeName<T>());
        }
    }
    static void Remap(Ref<T>& value, const CopyMap& copies) {
        T* old = value.Get();
        if (!old) return;
        const auto copy = copies.find(dynamic_cast<const void*>(old));
        if (copy != copies.end()) value = dynamic_cast<T*>(copy->second);
    }
};

/// An asset by its path in the content.
template <class T>
struct FieldTraits<Asset<T>> : PlainField {
    static void Read(Asset<T>& value, const Foundation::Json& json, FieldReader& reader) {
        value = nullptr;
        if (json.IsNull()) return;
        if (!json.IsString()) reader.Fail("the path of an asset expected");
        value = AssetTable::Current().Load<T>(json.AsString());
        if (!value) reader.FailAsset(json.AsString(), Foundation::ShortTypeName<T>());
    }
};

/// Null says nothing.
template <class T>
requires std::is_base_of_v<PlainField, FieldTraits<T>>
struct FieldTraits<std::optional<T>> : PlainField {
    static void Read(std::optional<T>& value, const Foundation::Json& json, FieldReader& reader) {
        value.reset();
        if (!json.IsNull()) FieldTraits<T>::Read(value.emplace(), json, reader);
    }
};

template <class T>
struct FieldTraits<std::vector<T>> {
    static void Read(std::vector<T>& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsArray()) reader.Fail("a list expected");
        value.clear();
        for (const auto& item : json.Items()) {
            const FieldReader::Within place(reader, value.size());
            T read{};
            FieldTraits<T>::Read(read, item, reader);
            value.push_back(std::move(read));
        }
    }
    static void Remap(std::vector<T>& value, const CopyMap& copies) {
        if constexpr (!std::is_same_v<T, bool>) {
            for (T& item : value)
                FieldTraits<T>::Remap(item, copies);
        }
    }
};

}  // namespace Tavro::Engine
