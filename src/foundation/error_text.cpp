#include "foundation/error_text.h"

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

}  // namespace Tavro::Foundation
