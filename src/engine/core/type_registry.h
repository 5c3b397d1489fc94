#pragma once

#include <any>
#include <functional>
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

/// A field that files may set. `object` is the described object that holds it.
struct FieldInfo {
    std::string Name;
    const std::type_info* Holds = nullptr;
    std::span<const Foundation::EnumEntry> Choices;  // of an enumeration
    /// Empty for what only copies take over.
    Foundation::Callable<void(void* object, const Foundation::Json& json, FieldReader& reader)> Read;
    /// Empty for what only sets other fields.
    Foundation::Callable<void(const void* from, void* to)> Copy;
    /// Only of required fields.
    Foundation::Callable<bool(const void* object)> IsBound;
    Foundation::Callable<void(void* object, const CopyMap& copies)>
        Remap;  // references into a copied tree, if it can hold any

    // Only of switches, floats, vectors and colours, so that animation clips can move them.
    Foundation::Callable<Vec4(const void* object)> GetNumbers;
    Foundation::Callable<void(void* object, const Vec4& numbers)> SetNumbers;
};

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

/// An operation that scene files may wire and that can be called by name, with no argument or one.
struct OperationInfo {
    std::string Name;
    std::type_index Parameter = typeid(void);
    Foundation::Callable<void(void* object, const std::any& argument)> Call;
    Foundation::Callable<std::any(const Foundation::Json& json, FieldReader& reader)> ReadArgument;
    Foundation::Callable<void(std::any& argument, const CopyMap& copies)> RemapArgument;

    bool Takes(const std::any& argument) const { return Parameter == argument.type(); }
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
    FieldInfo& AddField(std::string name, const std::type_info* holds);
    OperationInfo& AddOperation(std::string name, std::type_index parameter);
    /// `up` leads from an object of this type to its base.
    void Inherit(const TypeInfo& base, void* (*up)(void*));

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
        _info.Inherit(base, [](void* object) -> void* { return static_cast<Base*>(static_cast<T*>(object)); });
        return *this;
    }

    template <class Owner, class F>
    Type& Field(std::string name, F Owner::*member) {
        FieldInfo& field = _info.AddField(std::move(name), &typeid(F));
        if constexpr (Foundation::NamedEnum<F>) field.Choices = Foundation::EnumEntries<F>();
        field.Read = [member](void* object, const Foundation::Json& json, FieldReader& reader) {
            FieldTraits<F>::Read(static_cast<T*>(object)->*member, json, reader);
        };
        field.Copy = [member](const void* from, void* to) {
            static_cast<T*>(to)->*member = static_cast<const T*>(from)->*member;
        };
        if constexpr (!std::is_base_of_v<PlainField, FieldTraits<F>>) {
            field.Remap = [member](void* object, const CopyMap& copies) {
                FieldTraits<F>::Remap(static_cast<T*>(object)->*member, copies);
            };
        }
        if constexpr (HasNumbers<F>) {
            field.GetNumbers = [member](const void* object) {
                return NumbersOf<F>::Get(static_cast<const T*>(object)->*member);
            };
            field.SetNumbers = [member](void* object, const Vec4& numbers) {
                static_cast<T*>(object)->*member = NumbersOf<F>::Make(numbers);
            };
        }
        return *this;
    }

    /// A reference, asset, text or list that files must set: leaving it out is an error at load.
    template <class Owner, class F>
    Type& Required(std::string name, F Owner::*member) {
        Field(std::move(name), member);
        _info.Fields.back().IsBound = [member](const void* object) {
            const F& value = static_cast<const T*>(object)->*member;
            if constexpr (requires { value.empty(); }) {
                return !value.empty();
            } else {
                return static_cast<bool>(value);
            }
        };
        return *this;
    }

    /// A name in files that sets other fields, through a function. Fields are read in the order of their description.
    template <class Owner, class P>
    Type& Setting(std::string name, void (Owner::*set)(P)) {
        using F = std::remove_cvref_t<P>;
        FieldInfo& field = _info.AddField(std::move(name), &typeid(F));
        if constexpr (Foundation::NamedEnum<F>) field.Choices = Foundation::EnumEntries<F>();
        field.Read = [set](void* object, const Foundation::Json& json, FieldReader& reader) {
            F value{};
            FieldTraits<F>::Read(value, json, reader);
            (static_cast<T*>(object)->*set)(value);
        };
        return *this;
    }
    /// The same for a function that reads the value itself.
    template <class Owner>
    Type& Setting(std::string name, void (Owner::*read)(const Foundation::Json&, FieldReader&)) {
        FieldInfo& field = _info.AddField(std::move(name), &typeid(Foundation::Json));
        field.Read = [read](void* object, const Foundation::Json& json, FieldReader& reader) {
            (static_cast<T*>(object)->*read)(json, reader);
        };
        return *this;
    }

    /// A plain value that files can't name, but that a copy takes over.
    template <class Owner, class F>
    Type& Copied(std::string name, F Owner::*member) {
        _info.AddField(std::move(name), nullptr).Copy = [member](const void* from, void* to) {
            static_cast<T*>(to)->*member = static_cast<const T*>(from)->*member;
        };
        return *this;
    }

    /// Lets animation clips and tweens move a field through its setter, because its change must be noticed.
    template <class Owner, class R, class P>
    Type& Animate(std::string_view name, R (Owner::*get)() const, void (Owner::*set)(P)) {
        using Number = std::remove_cvref_t<R>;
        for (auto& field : _info.Fields) {
            if (field.Name != name) continue;
            field.GetNumbers = [get](const void* object) {
                return NumbersOf<Number>::Get((static_cast<const T*>(object)->*get)());
            };
            field.SetNumbers = [set](void* object, const Vec4& numbers) {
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
    template <class Method>
    Type& AddOperation(std::string name, Method method) {
        _info.AddOperation(std::move(name), typeid(void)).Call = [method](void* object, const std::any&) {
            (static_cast<T*>(object)->*method)();
        };
        return *this;
    }

    template <class P, class Method>
    Type& AddOperation(std::string name, Method method) {
        using Argument = ArgumentOf<P>;
        OperationInfo& operation = _info.AddOperation(std::move(name), typeid(Argument));
        operation.Call = [method](void* object, const std::any& any) {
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
        for (const auto& field : Description().Fields) {
            if (field.Remap) field.Remap(&value, copies);
        }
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
    template <class T>
    void Add() {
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
    void Insert(std::unique_ptr<TypeInfo> info);  // two types of one name are a programming error

    std::vector<std::unique_ptr<TypeInfo>> _types;
    std::vector<Shorthand> _shorthands;
    std::unordered_map<std::string, const TypeInfo*> _byName;
    std::unordered_map<std::type_index, const TypeInfo*> _byType;
};

}  // namespace Tavro::Engine
