#pragma once

#include <any>
#include <bit>
#include <cstddef>
#include <functional>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/described.h"
#include "engine/core/fields.h"
#include "foundation/callable.h"
#include "foundation/json.h"
#include "foundation/type_name.h"

namespace Tavro::Engine {

/// Numbers that an animation clip can move, as the four parts of a vector.
template <class F>
struct NumbersOf;
template <>
struct NumbersOf<bool> {
    static Vec4 Get(bool value) { return Vec4(value ? 1 : 0, 0, 0, 0); }
    static bool Make(const Vec4& numbers) { return numbers.x >= 0.5f; }
};
template <>
struct NumbersOf<float> {
    static Vec4 Get(float value) { return Vec4(value, 0, 0, 0); }
    static float Make(const Vec4& numbers) { return numbers.x; }
};
template <int N>
struct NumbersOf<glm::vec<N, float>> {
    static Vec4 Get(const glm::vec<N, float>& value) {
        Vec4 numbers{0};
        for (int i = 0; i < N; ++i)
            numbers[i] = value[i];
        return numbers;
    }
    static glm::vec<N, float> Make(const Vec4& numbers) { return glm::vec<N, float>(numbers); }
};
template <class F>
concept HasNumbers = requires(const F& value) {
    NumbersOf<F>::Get(value);
};

/// What can be done with fields of one type, wherever they stand. There is one for each type.
struct FieldKind {
    const std::type_info* Holds;
    std::span<const Foundation::EnumEntry> (*Choices)();  // null but for enumerations
    /// Null for what files can't say.
    void (*Read)(void* field, const Foundation::Json& json, FieldReader& reader);
    void (*Copy)(const void* from, void* to);
    /// Null for what always has a value.
    bool (*IsBound)(const void* field);
    /// Lets references into a copied tree follow it. Null where there can be none.
    void (*Remap)(void* field, const CopyMap& copies);
    // Null but for switches, floats, vectors and colours, which animation clips can move.
    Vec4 (*GetNumbers)(const void* field);
    void (*SetNumbers)(void* field, const Vec4& numbers);
};

template <class F>
constexpr FieldKind MakeFieldKind() {
    FieldKind kind{.Holds = &typeid(F)};
    if constexpr (Foundation::NamedEnum<F>) kind.Choices = &Foundation::EnumEntries<F>;
    if constexpr (ReadableField<F>) {
        kind.Read = [](void* field, const Foundation::Json& json, FieldReader& reader) {
            FieldTraits<F>::Read(*static_cast<F*>(field), json, reader);
        };
        if constexpr (!std::is_base_of_v<PlainField, FieldTraits<F>>) {
            kind.Remap = [](void* field, const CopyMap& copies) {
                FieldTraits<F>::Remap(*static_cast<F*>(field), copies);
            };
        }
    }
    if constexpr (std::is_copy_assignable_v<F>)
        kind.Copy = [](const void* from, void* to) { *static_cast<F*>(to) = *static_cast<const F*>(from); };
    if constexpr (requires(const F& value) { value.empty(); }) {
        kind.IsBound = [](const void* field) { return !static_cast<const F*>(field)->empty(); };
    } else if constexpr (std::is_class_v<F> && std::is_constructible_v<bool, const F&>) {
        kind.IsBound = [](const void* field) { return static_cast<bool>(*static_cast<const F*>(field)); };
    }
    if constexpr (HasNumbers<F>) {
        kind.GetNumbers = [](const void* field) { return NumbersOf<F>::Get(*static_cast<const F*>(field)); };
        kind.SetNumbers = [](void* field, const Vec4& numbers) {
            *static_cast<F*>(field) = NumbersOf<F>::Make(numbers);
        };
    }
    return kind;
}
template <class F>
inline constexpr FieldKind FieldKindOf = MakeFieldKind<F>();

/// A member that is described under its own name.
struct MemberInfo {
    const char* Name;
    size_t Offset;
    const FieldKind* Kind;
};

/// Lists members for `Fields` and `Required`, up to 100: TAVRO_MEMBERS(MailScreen, _title, _rows)
#define TAVRO_MEMBERS(Class, ...) \
    { TAVRO_RESCAN(TAVRO_EACH_MEMBER(Class, __VA_ARGS__)) }
#define TAVRO_EACH_MEMBER(Class, member, ...)                                                   \
    {#member, offsetof(Class, member), &::Tavro::Engine::FieldKindOf<decltype(Class::member)>}, \
        __VA_OPT__(TAVRO_MORE_MEMBERS TAVRO_PARENTHESES(Class, __VA_ARGS__))
#define TAVRO_MORE_MEMBERS() TAVRO_EACH_MEMBER
#define TAVRO_PARENTHESES ()
// A macro that names itself goes on only when its text is read again.
#define TAVRO_RESCAN(...) TAVRO_RESCAN_25(TAVRO_RESCAN_25(TAVRO_RESCAN_25(TAVRO_RESCAN_25(__VA_ARGS__))))
#define TAVRO_RESCAN_25(...) TAVRO_RESCAN_5(TAVRO_RESCAN_5(TAVRO_RESCAN_5(TAVRO_RESCAN_5(TAVRO_RESCAN_5(__VA_ARGS__)))))
#define TAVRO_RESCAN_5(...) TAVRO_RESCAN_1(TAVRO_RESCAN_1(TAVRO_RESCAN_1(TAVRO_RESCAN_1(TAVRO_RESCAN_1(__VA_ARGS__)))))
#define TAVRO_RESCAN_1(...) __VA_ARGS__

/// A field that files may set. `object` is the described object that holds it.
class FieldInfo {
public:
    std::string Name;
    const FieldKind* Kind = nullptr;
    size_t Base = 0;    // where in the object the class begins that describes the field
    size_t Member = 0;  // where in that class the field lies
    bool IsRequired = false;
    bool IsInFiles = true;  // else only copies take it over

    // Each takes the class that describes the field.
    Foundation::Callable<void(void* object, const Foundation::Json& json, FieldReader& reader)> Set;
    Foundation::Callable<Vec4(const void* object)> Get;
    Foundation::Callable<void(void* object, const Vec4& numbers)> Move;

    void Read(void* object, const Foundation::Json& json, FieldReader& reader) const;
    void Copy(const void* from, void* to) const;
    bool IsBound(const void* object) const;
    void Remap(void* object, const CopyMap& copies) const;
    bool HasNumbers() const;
    Vec4 GetNumbers(const void* object) const;
    void SetNumbers(void* object, const Vec4& numbers) const;
};

/// An operation that scene files may wire and that can be called by name, with no argument or one.
struct OperationInfo {
    std::string Name;
    std::type_index Parameter = typeid(void);
    size_t Base = 0;  // where in the object the class begins that describes the operation
    Foundation::Callable<void(void* base, const std::any& argument)> Invoke;
    Foundation::Callable<std::any(const Foundation::Json& json, FieldReader& reader)> ReadArgument;
    Foundation::Callable<void(std::any& argument, const CopyMap& copies)> RemapArgument;

    bool Takes(const std::any& argument) const { return Parameter == argument.type(); }
    void Call(void* object, const std::any& argument) const {
        Invoke(static_cast<std::byte*>(object) + Base, argument);
    }
};

/// What is known of a described type.
class TypeInfo {
public:
    std::string Name;      // without namespaces, as files write it
    std::string FullName;  // dotted
    std::type_index Index = typeid(void);
    std::vector<FieldInfo> Fields;
    std::vector<OperationInfo> Operations;
    std::unique_ptr<Described> (*Create)() = nullptr;  // empty for plain records
    void* (*Cast)(Described&) = nullptr;               // to the pointer that fields and operations take

    TypeInfo();
    TypeInfo(TypeInfo&&);
    ~TypeInfo();

    // Descriptions are many, so all that doesn't depend on their types is compiled once, here.
    FieldInfo& AddField(std::string name, const FieldKind& kind, size_t member = 0);
    void AddMembers(std::initializer_list<MemberInfo> members, bool areRequired);
    OperationInfo& AddOperation(std::string name, std::type_index parameter);
    /// The base begins at that offset in objects of this type.
    void Inherit(const TypeInfo& base, size_t offset);

    const FieldInfo* FindField(std::string_view name) const;
    const OperationInfo* FindOperation(std::string_view name) const;
    /// Sets the fields that the members of an object name; an unknown member is an error, and so is a required field
    /// that is unbound afterwards.
    void ReadFields(void* object, const Foundation::Json& json, FieldReader& reader) const;
    /// Only sets them, in the order of the description. A member called `besides` is left to the caller.
    void SetFields(void* object, const Foundation::Json& json, FieldReader& reader,
                   std::string_view besides = {}) const;
    void CheckRequired(const void* object, FieldReader& reader) const;

    void CopyFields(const Described& from, Described& to) const;
    void RemapFields(Described& object, const CopyMap& copies) const;
};

/// The one description of a type, written in its `static void Describe(Type<T>& type)`.
template <class T>
class Type {
public:
    explicit Type(TypeInfo& info) : _info(info) {}

    /// Takes over the fields and operations of a base class.
    template <class Base>
    Type& Inherit() {
        TypeInfo base;
        Type<Base> description(base);
        Base::Describe(description);
        // Any address but null does: a cast to a base that isn't virtual only adds to it.
        auto* object = reinterpret_cast<T*>(alignof(T) << 12);
        _info.Inherit(base, static_cast<size_t>(reinterpret_cast<std::byte*>(static_cast<Base*>(object)) -
                                                reinterpret_cast<std::byte*>(object)));
        return *this;
    }

    /// Fields that go by the names of their members: Fields(TAVRO_MEMBERS(MailScreen, _title, _rows)).
    Type& Fields(std::initializer_list<MemberInfo> members) {
        _info.AddMembers(members, false);
        return *this;
    }
    /// References, assets, texts or lists that files must set: leaving one out is an error at load.
    Type& Required(std::initializer_list<MemberInfo> members) {
        _info.AddMembers(members, true);
        return *this;
    }

    /// A field that files know by another name than its member's.
    template <class Owner, class F>
    Type& Field(std::string name, F Owner::*member) {
        static_assert(ReadableField<F>);
        _info.AddField(std::move(name), FieldKindOf<F>, OffsetOf(member));
        return *this;
    }
    template <class Owner, class F>
    Type& Required(std::string name, F Owner::*member) {
        Field(std::move(name), member);
        _info.Fields.back().IsRequired = true;
        return *this;
    }

    /// A name in files that sets other fields, through a function. Fields are read in the order of their description.
    template <class Owner, class P>
    Type& Setting(std::string name, void (Owner::*set)(P)) {
        using F = std::remove_cvref_t<P>;
        _info.AddField(std::move(name), FieldKindOf<F>).Set = [set](void* object, const Foundation::Json& json,
                                                                    FieldReader& reader) {
            F value{};
            FieldTraits<F>::Read(value, json, reader);
            (static_cast<T*>(object)->*set)(value);
        };
        return *this;
    }
    /// The same for a function that reads the value itself.
    template <class Owner>
    Type& Setting(std::string name, void (Owner::*read)(const Foundation::Json&, FieldReader&)) {
        _info.AddField(std::move(name), FieldKindOf<Foundation::Json>).Set =
            [read](void* object, const Foundation::Json& json, FieldReader& reader) {
                (static_cast<T*>(object)->*read)(json, reader);
            };
        return *this;
    }

    /// A plain value that files can't name, but that a copy takes over.
    template <class Owner, class F>
    Type& Copied(std::string name, F Owner::*member) {
        _info.AddField(std::move(name), FieldKindOf<F>, OffsetOf(member)).IsInFiles = false;
        return *this;
    }

    /// Lets animation clips and tweens move a field through its setter, because its change must be noticed.
    template <class Owner, class R, class P>
    Type& Animate(std::string_view name, R (Owner::*get)() const, void (Owner::*set)(P)) {
        using Number = std::remove_cvref_t<R>;
        for (auto& field : _info.Fields) {
            if (field.Name != name) continue;
            field.Get = [get](const void* object) {
                return NumbersOf<Number>::Get((static_cast<const T*>(object)->*get)());
            };
            field.Move = [set](void* object, const Vec4& numbers) {
                (static_cast<T*>(object)->*set)(NumbersOf<Number>::Make(numbers));
            };
            return *this;
        }
        throw std::logic_error("There is no field " + std::string(name) + " to animate.");
    }

    /// A parameter that is a pointer to a component or object is named in files by its object.
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...)) {
        return AddOperation<P...>(std::move(name), method);
    }
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...) const) {
        return AddOperation<P...>(std::move(name), method);
    }

private:
    template <class Owner, class F>
    static size_t OffsetOf(F Owner::*member) {
        // A pointer to a member is its offset, by the binary interface that all our compilers share.
        return static_cast<size_t>(std::bit_cast<ptrdiff_t>(static_cast<F T::*>(member)));
    }

    template <class Method>
    Type& AddOperation(std::string name, Method method) {
        _info.AddOperation(std::move(name), typeid(void)).Invoke = [method](void* object, const std::any&) {
            (static_cast<T*>(object)->*method)();
        };
        return *this;
    }

    template <class P, class Method>
    Type& AddOperation(std::string name, Method method) {
        using Argument = ArgumentOf<P>;
        OperationInfo& operation = _info.AddOperation(std::move(name), typeid(Argument));
        operation.Invoke = [method](void* object, const std::any& any) {
            const auto& argument = std::any_cast<const Argument&>(any);
            if constexpr (std::is_pointer_v<P>) {
                (static_cast<T*>(object)->*method)(argument.Get());
            } else {
                (static_cast<T*>(object)->*method)(argument);
            }
        };
        if constexpr (ReadableField<Argument>) {
            operation.ReadArgument = [](const Foundation::Json& json, FieldReader& reader) -> std::any {
                Argument argument{};
                FieldTraits<Argument>::Read(argument, json, reader);
                return argument;
            };
            operation.RemapArgument = [](std::any& argument, const CopyMap& copies) {
                FieldTraits<Argument>::Remap(std::any_cast<Argument&>(argument), copies);
            };
        }
        return *this;
    }

    TypeInfo& _info;
};

/// A plain record with a description of its own, as a field of something else.
template <class T>
requires(HasDescription<T> && !std::is_base_of_v<Described, T>) struct FieldTraits<T> {
    static void Read(T& value, const Foundation::Json& json, FieldReader& reader) {
        Description().ReadFields(&value, json, reader);
    }
    static void Remap(T& value, const CopyMap& copies) {
        for (const FieldInfo& field : Description().Fields)
            field.Remap(&value, copies);
    }

private:
    static const TypeInfo& Description() {
        static const TypeInfo info = [] {
            TypeInfo made;
            Type<T> type(made);
            T::Describe(type);
            return made;
        }();
        return info;
    }
};

/// A short member of objects in scene files that stands for fields of components: "anchor", "term".
struct Shorthand {
    std::string Name;
    std::string Meaning;  // for authors
    /// The components, with their fields, that a value stands for on an object with that description.
    Foundation::Callable<Foundation::Json(const Foundation::Json& value, const SceneObject& object,
                                          const Foundation::Json& description)>
        Expand;
};

/// The types that files may name. Each room adds its own in one Register…Types function.
class TypeRegistry {
public:
    template <class... Ts>
    void Add() {
        (AddOne<Ts>(), ...);
    }

    /// By short or full name; null when unknown.
    const TypeInfo* Find(std::string_view name) const;
    const TypeInfo* Find(std::type_index type) const;
    /// A new object of the type of that name; null when there is none that is a Base.
    template <class Base>
    std::unique_ptr<Base> Make(std::string_view name) const {
        const TypeInfo* type = Find(name);
        if (!type || !type->Create) return nullptr;
        std::unique_ptr<Described> made = type->Create();
        auto* base = dynamic_cast<Base*>(made.get());
        if (base) made.release();
        return std::unique_ptr<Base>(base);
    }
    /// All types, in the order in which they were added.
    const std::vector<std::unique_ptr<TypeInfo>>& All() const { return _types; }

    void AddShorthand(Shorthand shorthand) { _shorthands.push_back(std::move(shorthand)); }
    const std::vector<Shorthand>& Shorthands() const { return _shorthands; }

private:
    template <class T>
    void AddOne() {
        auto info = std::make_unique<TypeInfo>();
        info->Name = Foundation::ShortTypeName<T>();
        info->FullName = Foundation::TypeName<T>();
        info->Index = typeid(T);
        if constexpr (std::is_base_of_v<Described, T>) {
            info->Cast = [](Described& object) -> void* { return dynamic_cast<T*>(&object); };
            if constexpr (std::is_default_constructible_v<T>)
                info->Create = [] { return std::unique_ptr<Described>(static_cast<Described*>(new T())); };
        }
        Type<T> type(*info);
        T::Describe(type);
        Insert(std::move(info));
    }

    void Insert(std::unique_ptr<TypeInfo> info);  // two types of one name are a programming error

    std::vector<std::unique_ptr<TypeInfo>> _types;
    std::vector<Shorthand> _shorthands;
    std::unordered_map<std::string, const TypeInfo*> _byName;
    std::unordered_map<std::type_index, const TypeInfo*> _byType;
};

}  // namespace Tavro::Engine
