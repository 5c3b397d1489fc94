#pragma once

#include <algorithm>
#include <cstddef>
#include <span>
#include <vector>

namespace Tavro::Art {

/// A buffer for mesh data that is filled anew in each frame and keeps its storage. Its capacity is a multiple of a
/// block, such as the three corners of a triangle, and always has a place to spare.
template <class T>
class FixedSizeArray {
public:
    explicit FixedSizeArray(size_t size = 1, size_t multiple = 1) : _multiple(std::max<size_t>(multiple, 1)) {
        GrowPast(size);
    }

    size_t Count() const { return _count; }
    size_t Capacity() const { return _array.size(); }

    void Add(T item) {
        if (_count + 1 >= Capacity()) GrowPast(Capacity() + Capacity() / 2);
        _array[_count++] = std::move(item);
    }
    void Clear() { _count = 0; }

    /// The whole storage, its free end filled with the last item; empty without items. It is good until the next Add.
    std::span<T> ToArray() {
        if (_count == 0) return {};
        const std::span<T> all(_array);
        std::ranges::fill(all.subspan(_count), all[_count - 1]);
        return all;
    }

private:
    void GrowPast(size_t size) { _array.resize(size + _multiple - size % _multiple); }

    std::vector<T> _array;
    size_t _multiple;
    size_t _count = 0;
};

}  // namespace Tavro::Art
