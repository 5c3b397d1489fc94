/*
 * Wraps a vector so that each change through its methods raises one event once the new content is
 * in place. Reading gives const access only, so entries can't change without notice.
 */
#pragma once

#include <utility>
#include <vector>

#include "foundation/event.h"

namespace Tavro::Gameplay::Core::UI {

/// A list that tells of its changes.
template <class T>
class ObservableList {
public:
    /// With the first position from which on the entries may be others.
    Foundation::Event<size_t> OnChange;

    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    const T& operator[](size_t index) const { return _entries[index]; }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

    void Add(T entry) { Insert(size(), std::move(entry)); }
    // The index may equal the size, which appends; a larger one is not allowed.
    void Insert(size_t index, T entry) {
        _entries.insert(_entries.begin() + static_cast<std::ptrdiff_t>(index), std::move(entry));
        OnChange(index);
    }
    // The index must be below the size. Later entries move up by one, so they count as changed
    // too.
    void RemoveAt(size_t index) {
        _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(index));
        OnChange(index);
    }
    void Assign(std::vector<T> entries) {
        _entries = std::move(entries);
        OnChange(0);
    }
    // Raises the event even if the list was empty already.
    void Clear() { Assign({}); }

private:
    std::vector<T> _entries;
};

}  // namespace Tavro::Gameplay::Core::UI
