#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/described.h"
#include "engine/core/fields.h"
#include "foundation/json.h"
#include "foundation/type_name.h"

namespace Tavro::Engine {

/// A field that files may set. `object` is the described object that holds it.
struct FieldInfo {
    std::string Name;
    std::function<void(void* object, const Foundation::Json& json, FieldReader& reader)> Read;
    std::function<void(const void* from, void* to)> Copy;
    std::function<void(void* object, const CopyMap& copies)>
        Remap;  // references into a copied tree, if it can hold any

    // Only of switches, floats, vectors and colours, so that animation clips can move them.
    std::function<Vec4(const void* object)> GetNumbers;
    std::function<void(void* object, const Vec4& numbers)> SetNumbers;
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
    std::function<void(void* object, const std::any& argument)> Call;
    std::function<std::any(const Foundation::Json& json, FieldReader& reader)> ReadArgument;
    std::function<void(std::any& argument, const CopyMap& copies)> RemapArgument;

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
    std::function<std::unique_ptr<Described>()> Create;  // empty for plain records
    std::function<void*(Described&)> Cast;               // to the pointer that fields and operations take

    const FieldInfo* FindField(std::string_view name) const;
    const OperationInfo* FindOperation(std::string_view name) const;
    /// Sets the fields that the members of an object name; an unknown member is an error.
    void ReadFields(void* object, const Foundation::Json& json, FieldReader& reader) const;
    void ReadField(void* object, std::string_view name, const Foundation::Json& json, FieldReader& reader) const;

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
        const auto up = [](void* object) -> void* { return static_cast<Base*>(static_cast<T*>(object)); };
        const auto upConst = [](const void* object) -> const void* {
            return static_cast<const Base*>(static_cast<const T*>(object));
        };
        for (auto& field : base.Fields) {
            FieldInfo taken{.Name = field.Name};
            taken.Read = [up, read = field.Read](void* object, const Foundation::Json& json, FieldReader& reader) {
                read(up(object), json, reader);
            };
            taken.Copy = [up, upConst, copy = field.Copy](const void* from, void* to) { copy(upConst(from), up(to)); };
            if (field.Remap) {
                taken.Remap = [up, remap = field.Remap](void* object, const CopyMap& copies) {
                    remap(up(object), copies);
                };
            }
            if (field.GetNumbers) {
                taken.GetNumbers = [upConst, get = field.GetNumbers](const void* object) {
                    return get(upConst(object));
                };
                taken.SetNumbers = [up, set = field.SetNumbers](void* object, const Vec4& numbers) {
                    set(up(object), numbers);
                };
            }
            _info.Fields.push_back(std::move(taken));
        }
        for (auto& operation : base.Operations) {
            auto call = operation.Call;
            operation.Call = [up, call](void* object, const std::any& argument) { call(up(object), argument); };
            _info.Operations.push_back(std::move(operation));
        }
        return *this;
    }

    template <class Owner, class F>
    Type& Field(std::string name, F Owner::*member) {
        return AddField<F>(
            std::move(name), [member](const T& object) -> const F& { return object.*member; },
            [member](T& object, auto change) { change(object.*member); });
    }

    /// For a field whose change must be noticed: files and animation clips set it through its setter.
    template <class Owner, class R, class P>
    Type& Field(std::string name, R (Owner::*get)() const, void (Owner::*set)(P)) {
        using F = std::remove_cvref_t<R>;
        return AddField<F>(
            std::move(name), [get](const T& object) -> R { return (object.*get)(); },
            [get, set](T& object, auto change) {
                F value = (object.*get)();
                change(value);
                (object.*set)(std::move(value));
            });
    }

    /// A parameter that is a pointer to a component or object is named in files by its object, and handed over as a Ref
    /// by those who call by name.
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...)) {
        return AddOperation<P...>(std::move(name), method);
    }
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...) const) {
        return AddOperation<P...>(std::move(name), method);
    }

private:
    /// `modify` hands the field of an object to a function that changes it.
    template <class F, class Get, class Modify>
    Type& AddField(std::string name, Get get, Modify modify) {
        FieldInfo field{.Name = std::move(name)};
        field.Read = [modify](void* object, const Foundation::Json& json, FieldReader& reader) {
            modify(*static_cast<T*>(object), [&](F& value) { FieldTraits<F>::Read(value, json, reader); });
        };
        field.Copy = [get, modify](const void* from, void* to) {
            modify(*static_cast<T*>(to), [&](F& value) { value = get(*static_cast<const T*>(from)); });
        };
        if constexpr (!std::is_base_of_v<PlainField, FieldTraits<F>>) {
            field.Remap = [modify](void* object, const CopyMap& copies) {
                modify(*static_cast<T*>(object), [&](F& value) { FieldTraits<F>::Remap(value, copies); });
            };
        }
        if constexpr (HasNumbers<F>) {
            field.GetNumbers = [get](const void* object) {
                return NumbersOf<F>::Get(get(*static_cast<const T*>(object)));
            };
            field.SetNumbers = [modify](void* object, const Vec4& numbers) {
                modify(*static_cast<T*>(object), [&](F& value) { value = NumbersOf<F>::Make(numbers); });
            };
        }
        _info.Fields.push_back(std::move(field));
        return *this;
    }

    template <class Method>
    Type& AddOperation(std::string name, Method method) {
        _info.Operations.push_back({.Name = std::move(name), .Call = [method](void* object, const std::any&) {
                                        (static_cast<T*>(object)->*method)();
                                    }});
        return *this;
    }

    template <class P, class Method>
    Type& AddOperation(std::string name, Method method) {
        constexpr bool isPointer = std::is_pointer_v<P>;
        using Argument = std::conditional_t<isPointer, Ref<std::remove_pointer_t<P>>, std::remove_cvref_t<P>>;
        OperationInfo operation{.Name = std::move(name), .Parameter = typeid(Argument)};
        operation.Call = [method](void* object, const std::any& any) {
            const auto& argument = std::any_cast<const Argument&>(any);
            if constexpr (isPointer) {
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
        _info.Operations.push_back(std::move(operation));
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
            if constexpr (std::is_default_constructible_v<T>) info->Create = [] { return std::make_unique<T>(); };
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

private:
    void Insert(std::unique_ptr<TypeInfo> info);  // two types of one name are a programming error

    std::vector<std::unique_ptr<TypeInfo>> _types;
    std::unordered_map<std::string, const TypeInfo*> _byName;
    std::unordered_map<std::type_index, const TypeInfo*> _byType;
};

}  // namespace Tavro::Engine
