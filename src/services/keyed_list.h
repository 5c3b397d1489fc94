#pragma once

#include <algorithm>
#include <functional>
#include <vector>

/// The agents' caches are lists in the server's order whose records have an id.
namespace Tavro::Gameplay::KeyedList {

/// The first record with that id, or null.
template <class List, class Id, class Member>
auto* Find(List& list, const Id& id, Member idOf) {
    const auto found = std::ranges::find(list, id, idOf);
    return found == list.end() ? nullptr : &*found;
}

/// Puts the record in the place of the first one with its id, or at the end.
template <class Record, class Member>
void Merge(std::vector<Record>& list, const Record& record, Member idOf) {
    if (Record* known = Find(list, std::invoke(idOf, record), idOf)) {
        *known = record;
    } else {
        list.push_back(record);
    }
}

}  // namespace Tavro::Gameplay::KeyedList
