#include "foundation/error_text.h"

#include <execinfo.h>

#include <cstdlib>
#include <iterator>

#include "foundation/type_name.h"

namespace Tavro::Foundation {

std::string ErrorText(const std::exception_ptr& error) {
    if (!error) return "no error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return DottedName(typeid(known)) + ": " + known.what();
    } catch (...) {
        return "an error that is no std.exception";
    }
}

std::string StackText() {
    void* calls[64];
    const int count = backtrace(calls, std::size(calls));
    char** const names = backtrace_symbols(calls, count);
    std::string text;
    for (int i = 0; names && i < count; ++i)
        text += (i == 0 ? "" : ", ") + std::string(names[i]);
    std::free(names);
    return text;
}

}  // namespace Tavro::Foundation
