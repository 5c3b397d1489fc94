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

/// The name without its namespaces.
template <class T>
std::string ShortTypeName() {
    const std::string& name = TypeName<T>();
    const auto end = name.find('<');
    const auto dot = name.rfind('.', end);
    return dot == std::string::npos ? name : name.substr(dot + 1);
}

}  // namespace Tavro::Foundation
