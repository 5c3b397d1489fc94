/*
 * Stores entries in one array of slots and finds them through an array of bucket heads, which
 * chain slots by index. Insert looks the key up, grows the buckets if it must, picks a slot and
 * links it at the head of its chain; erase unlinks the slot and threads it into the list of freed
 * ones through the same Next field. The map and the set put their own operations on top of this
 * shared table. Iterators walk the slots and not the buckets, so hash values don't affect the
 * order. An insertion that adds a slot may move the entries, which ends pointers and references to
 * them.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

namespace Tavro::Foundation {

/// A hash table whose iteration order is defined: by slot. A new entry takes the most recently freed slot, else the
/// next one never used; clearing starts again at the first. So without removals it iterates in insertion order, and
/// a copy is filled in the order of its source. Don't insert or remove while iterating.
template <class Entry, class Key, class KeyOf, class Hash>
class SlotTable {
public:
    template <class Table, class Item>
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        using pointer = Item*;
        using reference = Item&;

        Iterator() = default;
        // Moves on to the first filled slot, so begin() works when slot 0 was freed. At the end,
        // or on a slot that find returned, it stays put.
        Iterator(Table* table, size_t slot) : _table(table), _slot(slot) { Skip(); }

        Item& operator*() const { return *_table->_slots[_slot].Item; }
        Item* operator->() const { return &**this; }
        Iterator& operator++() {
            ++_slot;
            Skip();
            return *this;
        }
        Iterator operator++(int) {
            auto old = *this;
            ++*this;
            return old;
        }
        // Compares the slot alone, so both iterators must belong to the same table.
        friend bool operator==(const Iterator& a, const Iterator& b) { return a._slot == b._slot; }

    private:
        friend SlotTable;
        // Stops at `_slots.size()` when only freed slots remain, which is where end() stands.
        void Skip() {
            while (_slot < _table->_slots.size() && !_table->_slots[_slot].Item)
                ++_slot;
        }
        Table* _table = nullptr;
        size_t _slot = 0;
    };
    using iterator = Iterator<SlotTable, Entry>;
    using const_iterator = Iterator<const SlotTable, const Entry>;

    SlotTable() = default;
    // Inserting anew closes the gaps: entries in slots 0 and 2 of the source stand in 0 and 1 of
    // the copy.
    SlotTable(const SlotTable& other) {
        for (const auto& entry : other)
            Insert(entry);
    }
    SlotTable(SlotTable&& other) noexcept { Swap(other); }  // the other is empty then, and may be used again
    // Taken by value, so one operator serves copy and move, and the old content ends with the
    // parameter.
    SlotTable& operator=(SlotTable other) noexcept {
        Swap(other);
        return *this;
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, _slots.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, _slots.size()}; }

    size_t size() const { return _count; }
    bool empty() const { return _count == 0; }

    iterator find(const Key& key) { return {this, FindSlot(key)}; }
    const_iterator find(const Key& key) const { return {this, FindSlot(key)}; }
    bool contains(const Key& key) const { return FindSlot(key) != _slots.size(); }

    /// Removes the entry and frees its slot; false when there is none.
    bool erase(const Key& key) {
        if (_buckets.empty()) return false;
        // Points at the index that leads to the current slot, in the bucket or in the slot before
        // it, so the first entry of a chain is unlinked like any other.
        int32_t* link = &_buckets[Bucket(key)];
        while (*link != None) {
            Slot& slot = _slots[static_cast<size_t>(*link)];
            if (KeyOf{}(*slot.Item) == key) {
                // Order matters: the index is saved before its link is overwritten, and Next mends
                // the chain before it joins the freed list. After erasing slots 1 and then 0, new
                // entries take 0 and then 1.
                const int32_t freed = *link;
                *link = slot.Next;
                slot.Item.reset();
                slot.Next = _free;
                _free = freed;
                --_count;
                return true;
            }
            link = &slot.Next;
        }
        return false;
    }

    void clear() {
        _slots.clear();
        // The number of buckets stays, so it still matches `_bits`.
        _buckets.assign(_buckets.size(), None);
        _free = None;
        _count = 0;
    }

protected:
    /// Adds the entry unless its key is there; tells where it stands and whether it was added.
    std::pair<iterator, bool> Insert(Entry entry) {
        // An entry whose key exists is dropped here, and the stored value stays as it was.
        const size_t found = FindSlot(KeyOf{}(entry));
        if (found != _slots.size()) return {iterator{this, found}, false};
        // Only a brand-new slot can call for growth, so there are never more slots than buckets:
        // the ninth slot turns 8 buckets into 16. The first insertion also makes the first buckets
        // here.
        if (_free == None && _slots.size() >= _buckets.size()) Grow();
        // Worked out after Grow, which changes `_bits` and with it the bucket of a key.
        const size_t bucket = Bucket(KeyOf{}(entry));
        size_t at;
        if (_free != None) {
            at = static_cast<size_t>(_free);
            // Read before Next is reused for the bucket's chain below.
            _free = _slots[at].Next;
        } else {
            at = _slots.size();
            _slots.emplace_back();
        }
        _slots[at].Item.emplace(std::move(entry));
        _slots[at].Next = _buckets[bucket];
        _buckets[bucket] = static_cast<int32_t>(at);
        ++_count;
        return {iterator{this, at}, true};
    }

private:
    static constexpr int32_t None = -1;
    struct Slot {
        // Empty while the slot is on the freed list; chains in the buckets lead only to filled
        // slots.
        std::optional<Entry> Item;
        int32_t Next = None;  // in the bucket's chain, or in the list of freed slots
    };

    void Swap(SlotTable& other) noexcept {
        std::swap(_slots, other._slots);
        std::swap(_buckets, other._buckets);
        std::swap(_bits, other._bits);
        std::swap(_free, other._free);
        std::swap(_count, other._count);
    }

    // Multiplies to spread the hash and keeps the top `_bits` bits: with 3 bits, hash 1 goes to
    // bucket 4 and hash 2 to bucket 1. Needs buckets to exist, since with `_bits` at 0 the shift
    // by 64 would be undefined.
    size_t Bucket(const Key& key) const { return Hash{}(key)*0x9E3779B97F4A7C15ull >> (64 - _bits); }

    // Answers `_slots.size()` for a missing key, the same position as end().
    size_t FindSlot(const Key& key) const {
        // Also keeps Bucket from being called before the first buckets are made.
        if (_count == 0) return _slots.size();
        for (int32_t at = _buckets[Bucket(key)]; at != None; at = _slots[static_cast<size_t>(at)].Next) {
            if (KeyOf{}(*_slots[static_cast<size_t>(at)].Item) == key) return static_cast<size_t>(at);
        }
        return _slots.size();
    }

    void Grow() {
        // Starts with 8 buckets and doubles; the bucket count is 1 << `_bits` from then on.
        _bits = _buckets.empty() ? 3 : _bits + 1;
        _buckets.assign(size_t{1} << _bits, None);
        // Only the chains are rebuilt. Entries keep their slots, so growing leaves the iteration
        // order alone.
        for (size_t at = 0; at < _slots.size(); ++at) {
            if (!_slots[at].Item) continue;
            int32_t& bucket = _buckets[Bucket(KeyOf{}(*_slots[at].Item))];
            _slots[at].Next = bucket;
            bucket = static_cast<int32_t>(at);
        }
    }

    std::vector<Slot> _slots;
    std::vector<int32_t> _buckets;
    int _bits = 0;
    int32_t _free = None;
    // Filled slots only, whereas `_slots.size()` also counts the freed ones.
    size_t _count = 0;
};

struct SlotMapKey {
    template <class Entry>
    const auto& operator()(const Entry& entry) const {
        return entry.first;
    }
};

/// See SlotTable for the order of iteration.
template <class K, class V, class Hash = std::hash<K>>
class SlotMap : public SlotTable<std::pair<const K, V>, K, SlotMapKey, Hash> {
public:
    using Base = SlotTable<std::pair<const K, V>, K, SlotMapKey, Hash>;

    SlotMap() = default;
    // Of entries with equal keys, the first one wins.
    SlotMap(std::initializer_list<std::pair<const K, V>> entries) {
        for (const auto& entry : entries)
            this->Insert(entry);
    }

    // A missing key is added with a value-initialised V. The reference holds until an insertion
    // adds a slot, or the entry is removed.
    V& operator[](const K& key) {
        const auto found = this->find(key);
        if (found != this->end()) return found->second;
        return this->Insert({key, V{}}).first->second;
    }
    // Leaves the value of an existing key alone and returns false with it; insert_or_assign
    // replaces it.
    std::pair<typename Base::iterator, bool> emplace(K key, V value) {
        return this->Insert({std::move(key), std::move(value)});
    }
    void insert_or_assign(const K& key, V value) { (*this)[key] = std::move(value); }

    const V& at(const K& key) const {
        const auto found = this->find(key);
        if (found == this->end()) throw std::out_of_range("The key is not in the map.");
        return found->second;
    }
    /// The value, or null when the key is missing.
    const V* Find(const K& key) const {
        const auto found = this->find(key);
        return found == this->end() ? nullptr : &found->second;
    }
    // Casting const away is allowed, since this overload runs only on a map that isn't const.
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
};

/// See SlotTable for the order of iteration.
template <class K, class Hash = std::hash<K>>
class SlotSet : public SlotTable<const K, K, std::identity, Hash> {
public:
    SlotSet() = default;
    SlotSet(std::initializer_list<K> keys) {
        for (const auto& key : keys)
            this->Insert(key);
    }
    /// False when it was there.
    bool insert(K key) { return this->Insert(std::move(key)).second; }
};

}  // namespace Tavro::Foundation
