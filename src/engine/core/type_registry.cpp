#include "engine/core/type_registry.h"

#include <set>
#include <stdexcept>

namespace Tavro::Engine {

void FieldReader::Fail(const std::string& problem) const {
    std::string text = Source() + ": ";
    for (size_t i = 0; i < _place.size(); ++i) {
        if (i > 0) text += '.';
        text += _place[i].Member.empty() ? std::to_string(_place[i].Item) : std::string(_place[i].Member);
    }
    throw ContentError(text + (_place.empty() ? "" : ": ") + problem);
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
    if (!json.IsObject()) reader.Fail("an object with fields expected");
    for (const auto& [name, value] : json.Members())
        ReadField(object, name, value, reader);
}

void TypeInfo::ReadField(void* object, std::string_view name, const Foundation::Json& json, FieldReader& reader) const {
    const FieldReader::Within place(reader, name);
    const FieldInfo* field = FindField(name);
    if (!field) reader.Fail(Name + " has no such field");
    field->Read(object, json, reader);
}

void TypeInfo::CopyFields(const Described& from, Described& to) const {
    const void* source = Cast(const_cast<Described&>(from));
    void* target = Cast(to);
    for (const auto& field : Fields)
        field.Copy(source, target);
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
