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
    std::function<void(void* object, const CopyMap& copies)> Remap;  // after a copy: references into the original tree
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
        for (auto& field : base.Fields) {
            _info.Fields.push_back(
                {field.Name,
                 [read = field.Read](void* object, const Foundation::Json& json, FieldReader& reader) {
                     read(static_cast<Base*>(static_cast<T*>(object)), json, reader);
                 },
                 [copy = field.Copy](const void* from, void* to) {
                     copy(static_cast<const Base*>(static_cast<const T*>(from)),
                          static_cast<Base*>(static_cast<T*>(to)));
                 },
                 [remap = field.Remap](void* object, const CopyMap& copies) {
                     remap(static_cast<Base*>(static_cast<T*>(object)), copies);
                 }});
        }
        for (auto& operation : base.Operations) {
            auto call = operation.Call;
            operation.Call = [call](void* object, const std::any& argument) {
                call(static_cast<Base*>(static_cast<T*>(object)), argument);
            };
            _info.Operations.push_back(std::move(operation));
        }
        return *this;
    }

    template <class Owner, class F>
    Type& Field(std::string name, F Owner::*member) {
        _info.Fields.push_back({std::move(name),
                                [member](void* object, const Foundation::Json& json, FieldReader& reader) {
                                    FieldTraits<F>::Read(static_cast<T*>(object)->*member, json, reader);
                                },
                                [member](const void* from, void* to) {
                                    static_cast<T*>(to)->*member = static_cast<const T*>(from)->*member;
                                },
                                [member](void* object, const CopyMap& copies) {
                                    FieldTraits<F>::Remap(static_cast<T*>(object)->*member, copies);
                                }});
        return *this;
    }

    /// A parameter that is a pointer to a component or object is named in files by its object, and handed over as a Ref
    /// by those who call by name.
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...)) {
        return Add<P...>(std::move(name), method);
    }
    template <class Owner, class R, class... P>
    Type& Operation(std::string name, R (Owner::*method)(P...) const) {
        return Add<P...>(std::move(name), method);
    }

private:
    template <class Method>
    Type& Add(std::string name, Method method) {
        _info.Operations.push_back({.Name = std::move(name), .Call = [method](void* object, const std::any&) {
                                        (static_cast<T*>(object)->*method)();
                                    }});
        return *this;
    }

    template <class P, class Method>
    Type& Add(std::string name, Method method) {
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
        for (const auto& field : Description().Fields)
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
