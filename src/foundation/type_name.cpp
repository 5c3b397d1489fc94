/*
 * Turns compiler type names into readable ones with dots, and cuts them down to the last part.
 */
#include "foundation/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string_view>

namespace Tavro::Foundation {

std::string DottedName(const std::type_info& type) {
    int status = 0;
    // The demangler allocates with malloc, hence free as the deleter.
    const std::unique_ptr<char, decltype(&std::free)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                           &std::free);
    std::string name = full ? full.get() : type.name();
    for (size_t at = 0; (at = name.find("::", at)) != std::string::npos; ++at)
        name.replace(at, 2, ".");
    // Spelled with dots, so it matches only after the loop above has replaced each "::".
    constexpr std::string_view text = "std.__cxx11.basic_string<char, std.char_traits<char>, std.allocator<char> >";
    for (size_t at = 0; (at = name.find(text, at)) != std::string::npos;)
        name.replace(at, text.size(), "std.string");
    return name;
}

std::string ShortName(const std::string& typeName) {
    // Searches backwards from the first "<", so dots in template arguments don't count:
    // "A.Box<B.C>" gives "Box<B.C>".
    const auto dot = typeName.rfind('.', typeName.find('<'));
    return dot == std::string::npos ? typeName : typeName.substr(dot + 1);
}

}  // namespace Tavro::Foundation
