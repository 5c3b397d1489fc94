/*
 * Carries out what type descriptions say: it reads, copies, checks and remaps the fields of
 * objects through untyped pointers and offsets. A TypeInfo goes through its FieldInfo entries, and
 * each of these calls either its own function or that of its FieldKind, at the address it works
 * out. The registry owns the TypeInfo objects and finds them by name or by type.
 */
#include "engine/core/type_registry.h"

#include <set>
#include <stdexcept>

namespace Tavro::Engine {

namespace {

const std::byte* At(const void* object, size_t offset) { return static_cast<const std::byte*>(object) + offset; }
std::byte* At(void* object, size_t offset) { return static_cast<std::byte*>(object) + offset; }

}  // namespace

// Set works on the describing class, so it gets Base alone; a kind works on the field itself. With
// Base 16 and Member 8 that is offset 16 or 24.
void FieldInfo::Read(void* object, const Foundation::Json& json, FieldReader& reader) const {
    if (Set) {
        Set(At(object, Base), json, reader);
    } else {
        Kind->Read(At(object, Base + Member), json, reader);
    }
}

void FieldInfo::Copy(const void* from, void* to) const {
    // A field with Set has no member of its own to copy; what its function changes must be
    // described by other fields to be taken over.
    if (!Set) Kind->Copy(At(from, Base + Member), At(to, Base + Member));
}

bool FieldInfo::IsBound(const void* object) const { return Kind->IsBound(At(object, Base + Member)); }

void FieldInfo::Remap(void* object, const CopyMap& copies) const {
    if (Kind->Remap && !Set) Kind->Remap(At(object, Base + Member), copies);
}

// To be asked before GetNumbers or SetNumbers, which call the kind's functions without checking
// them for null.
bool FieldInfo::HasNumbers() const { return Move || (Kind->SetNumbers && !Set); }

Vec4 FieldInfo::GetNumbers(const void* object) const {
    return Get ? Get(At(object, Base)) : Kind->GetNumbers(At(object, Base + Member));
}

void FieldInfo::SetNumbers(void* object, const Vec4& numbers) const {
    if (Move) {
        Move(At(object, Base), numbers);
    } else {
        Kind->SetNumbers(At(object, Base + Member), numbers);
    }
}

TypeInfo::TypeInfo() = default;
TypeInfo::TypeInfo(TypeInfo&&) = default;
TypeInfo::~TypeInfo() = default;

// The reference holds only until the next field is added, as the vector may then move its entries.
FieldInfo& TypeInfo::AddField(std::string name, const FieldKind& kind, size_t member) {
    return Fields.emplace_back(FieldInfo{.Name = std::move(name), .Kind = &kind, .Member = member});
}

void TypeInfo::AddMembers(std::initializer_list<MemberInfo> members, bool areRequired) {
    for (const MemberInfo& member : members)
        AddField(member.Name, *member.Kind, member.Offset).IsRequired = areRequired;
}

OperationInfo& TypeInfo::AddOperation(std::string name, std::type_index parameter) {
    return Operations.emplace_back(OperationInfo{.Name = std::move(name), .Parameter = parameter});
}

// Appends copies of the base's entries and shifts only these. A field with Base 8 in a base that
// lies at 16 gets Base 24, so offsets add up over several levels.
void TypeInfo::Inherit(const TypeInfo& base, size_t offset) {
    const auto takeOver = [offset](auto& own, const auto& inherited) {
        const size_t before = own.size();
        own.insert(own.end(), inherited.begin(), inherited.end());
        for (size_t i = before; i < own.size(); ++i)
            own[i].Base += offset;
    };
    takeOver(Fields, base.Fields);
    takeOver(Operations, base.Operations);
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
    // All names are checked before any field is set. A field that only copies take over counts as
    // unknown here.
    for (const auto& [name, value] : json.Members()) {
        const FieldInfo* field = FindField(name);
        if ((field && field->IsInFiles) || (!besides.empty() && name == besides)) continue;
        std::vector<std::string> known;
        for (const auto& one : Fields) {
            if (one.IsInFiles) known.push_back(one.Name);
        }
        const FieldReader::Within place(reader, name);
        reader.Fail(Name + " has no such field", std::move(known));
    }
    // Goes by the description, not by the order in the file: with fields a and b, a file that
    // names b first still sets a first, so a setting can build on the fields before it.
    for (const auto& field : Fields) {
        const Foundation::Json* value = field.IsInFiles ? json.Find(field.Name) : nullptr;
        if (!value) continue;
        const FieldReader::Within place(reader, field.Name);
        field.Read(object, *value, reader);
    }
}

// Asks the object, not the file, so a field that was bound before reading passes even if the file
// leaves it out.
void TypeInfo::CheckRequired(const void* object, FieldReader& reader) const {
    for (const auto& field : Fields) {
        if (!field.IsRequired || field.IsBound(object)) continue;
        const FieldReader::Within place(reader, field.Name);
        reader.Fail("this field is required");
    }
}

void TypeInfo::CopyFields(const Described& from, Described& to) const {
    // Offsets count from the pointer that Cast gives, which can differ from the Described address.
    // Both objects must be of this type, or the cast gives null. The const_cast only serves Cast's
    // signature; the source is just read.
    const void* source = Cast(const_cast<Described&>(from));
    void* target = Cast(to);
    for (const auto& field : Fields)
        field.Copy(source, target);
}

void TypeInfo::RemapFields(Described& object, const CopyMap& copies) const {
    void* target = Cast(object);
    for (const auto& field : Fields)
        field.Remap(target, copies);
}

const TypeInfo* TypeRegistry::Find(std::string_view name) const {
    const auto found = _byName.find(std::string(name));
    return found == _byName.end() ? nullptr : found->second;
}

const TypeInfo* TypeRegistry::Find(std::type_index type) const {
    const auto found = _byType.find(type);
    return found == _byType.end() ? nullptr : found->second;
}

// Every check comes before the first entry is made, so a throw leaves the registry as it was.
// Inherited fields are in the same list, so a clash with a base's name is caught too.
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
    // The maps keep plain pointers to the TypeInfo itself, which stays in place when _types grows.
    // They are filled first because the move empties info.
    _types.push_back(std::move(info));
}

}  // namespace Tavro::Engine
