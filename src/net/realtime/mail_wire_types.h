#pragma once

namespace Tavro::Framework {

/// Lets parameter dictionaries carry identities, attachments and mails. Only the first call of a process does anything.
void RegisterMailWireTypes();

}  // namespace Tavro::Framework
