#pragma once

#include <string>
#include <typeinfo>

namespace Tavro::Foundation {

std::string DottedName(const std::type_info& type);

/// The dotted full name of a type, such as "Tavro.Framework.UIScene": logs, keys and scene files use it.
template <class T>
const std::string& TypeName() {
    static const std::string name = DottedName(typeid(T));
    return name;
}

/// Such a name without its namespaces.
std::string ShortName(const std::string& typeName);

template <class T>
std::string ShortTypeName() {
    return ShortName(TypeName<T>());
}

}  // namespace Tavro::Foundation
