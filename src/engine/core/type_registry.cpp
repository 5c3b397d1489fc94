#include "engine/core/type_registry.h"

#include <set>
#include <stdexcept>

namespace Tavro::Engine {

TypeInfo::TypeInfo() = default;
TypeInfo::TypeInfo(TypeInfo&&) = default;
TypeInfo::~TypeInfo() = default;

FieldInfo& TypeInfo::AddField(std::string name, const std::type_info* holds) {
    return Fields.emplace_back(FieldInfo{.Name = std::move(name), .Holds = holds});
}

OperationInfo& TypeInfo::AddOperation(std::string name, std::type_index parameter) {
    return Operations.emplace_back(OperationInfo{.Name = std::move(name), .Parameter = parameter});
}

void TypeInfo::Inherit(const TypeInfo& base, void* (*up)(void*)) {
    // Each of these takes the object first.
    const auto redirect = [up](auto& call) {
        if (!call) return;
        call = [up, call](const void* object, auto&&... rest) { return call(up(const_cast<void*>(object)), rest...); };
    };
    for (FieldInfo field : base.Fields) {
        redirect(field.Read);
        redirect(field.IsBound);
        redirect(field.Remap);
        redirect(field.GetNumbers);
        redirect(field.SetNumbers);
        if (field.Copy) {
            field.Copy = [up, copy = field.Copy](const void* from, void* to) {
                copy(up(const_cast<void*>(from)), up(to));
            };
        }
        Fields.push_back(std::move(field));
    }
    for (OperationInfo operation : base.Operations) {
        redirect(operation.Call);
        Operations.push_back(std::move(operation));
    }
}

const FieldInfo* TypeInfo::FindField(std::string_view name) const {
    for (const auto& field : Fields) {
        if (field.Name == name) return &field;
    }
    return nullptr;
}

const OperationInfo* TypeInfo::FindOperation(std::string_view name) const {
    for (const auto& operation : Operations) {
        if (operation.Name == name) return &operation;
    }
    return nullptr;
}

void TypeInfo::ReadFields(void* object, const Foundation::Json& json, FieldReader& reader) const {
    SetFields(object, json, reader);
    CheckRequired(object, reader);
}

void TypeInfo::SetFields(void* object, const Foundation::Json& json, FieldReader& reader,
                         std::string_view besides) const {
    if (!json.IsObject()) reader.Fail("an object with fields expected");
    for (const auto& [name, value] : json.Members()) {
        const FieldInfo* field = FindField(name);
        if ((field && field->Read) || (!besides.empty() && name == besides)) continue;
        std::vector<std::string> known;
        for (const auto& one : Fields) {
            if (one.Read) known.push_back(one.Name);
        }
        const FieldReader::Within place(reader, name);
        reader.Fail(Name + " has no such field", std::move(known));
    }
    for (const auto& field : Fields) {
        const Foundation::Json* value = field.Read ? json.Find(field.Name) : nullptr;
        if (!value) continue;
        const FieldReader::Within place(reader, field.Name);
        field.Read(object, *value, reader);
    }
}

void TypeInfo::CheckRequired(const void* object, FieldReader& reader) const {
    for (const auto& field : Fields) {
        if (!field.IsBound || field.IsBound(object)) continue;
        const FieldReader::Within place(reader, field.Name);
        reader.Fail("this field is required");
    }
}

void TypeInfo::CopyFields(const Described& from, Described& to) const {
    const void* source = Cast(const_cast<Described&>(from));
    void* target = Cast(to);
    for (const auto& field : Fields) {
        if (field.Copy) field.Copy(source, target);
    }
}

void TypeInfo::RemapFields(Described& object, const CopyMap& copies) const {
    void* target = Cast(object);
    for (const auto& field : Fields) {
        if (field.Remap) field.Remap(target, copies);
    }
}

const TypeInfo* TypeRegistry::Find(std::string_view name) const {
    const auto found = _byName.find(std::string(name));
    return found == _byName.end() ? nullptr : found->second;
}

const TypeInfo* TypeRegistry::Find(std::type_index type) const {
    const auto found = _byType.find(type);
    return found == _byType.end() ? nullptr : found->second;
}

void TypeRegistry::Insert(std::unique_ptr<TypeInfo> info) {
    const auto checkNames = [&](const auto& described) {
        std::set<std::string_view> names;
        for (const auto& one : described) {
            if (!names.insert(one.Name).second) throw std::logic_error(info->FullName + " has two " + one.Name + ".");
        }
    };
    checkNames(info->Fields);
    checkNames(info->Operations);
    if (_byType.contains(info->Index)) throw std::logic_error(info->FullName + " is registered twice.");
    _byName.emplace(info->Name, info.get());  // a later type of the same name goes by its full one
    _byName.emplace(info->FullName, info.get());
    _byType.emplace(info->Index, info.get());
    _types.push_back(std::move(info));
}

}  // namespace Tavro::Engine
