#pragma once
#include "base/Common.h"

/// `CompareTo` is above 0 for the item that comes first.
template <class T>
concept IHeapItem = requires(T item)
{
    item.HeapIndex = item.CompareTo(item);
};

/// Items by their turn. Each knows its own slot, so none is ever searched for.
template <IHeapItem T> class Heap {
public:
    explicit Heap(int inMaxSize) { _items.reserve(inMaxSize); }
    int Count() const { return int(_items.size()); }
    bool Contains(const T& inItem) const
    {
        return inItem.HeapIndex < Count() && _items[inItem.HeapIndex] == &inItem;
    }

    void Add(T& inItem)
    {
        inItem.HeapIndex = Count();
        _items.push_back(&inItem);
        UpdateItem(inItem);
    }
    /// Its turn has come nearer.
    void UpdateItem(T& inItem)
    {
        for (T* parent; inItem.CompareTo(*(parent = _items[(inItem.HeapIndex - 1) / 2])) > 0;)
            Swap(inItem, *parent);
    }
    T& RemoveFirst()
    {
        T &first = *_items.front(), &last = *_items.back();
        Swap(first, last);
        _items.pop_back();
        for (int child; (child = 2 * last.HeapIndex + 1) < Count();) {
            if (child + 1 < Count() && _items[child]->CompareTo(*_items[child + 1]) < 0)
                ++child;
            if (last.CompareTo(*_items[child]) >= 0)
                break;
            Swap(last, *_items[child]);
        }
        return first;
    }

private:
    void Swap(T& ioA, T& ioB)
    {
        std::swap(_items[ioA.HeapIndex], _items[ioB.HeapIndex]);
        std::swap(ioA.HeapIndex, ioB.HeapIndex);
    }

    std::vector<T*> _items;
};
