#pragma once
#include "base/Common.h"
#include <memory_resource>

/// The base of a kind of objects that a frame walks through by the thousand. They lie side by side in blocks
/// of their own: strewn among all else, they would keep the frame waiting for memory most of the time. Main
/// thread only.
template <class Kind> class KeptTogether {
// The address sanitiser only watches over memory that comes from the ordinary heap.
#ifndef __SANITIZE_ADDRESS__
public:
    static void* operator new(size_t inSize)
    {
        return Blocks().allocate(inSize);
    }
    static void operator delete(void* inPlace, size_t inSize)
    {
        Blocks().deallocate(inPlace, inSize);
    }

private:
    // Leaked on purpose: objects may outlive every static.
    static std::pmr::memory_resource& Blocks()
    {
        static auto& blocks = *new std::pmr::unsynchronized_pool_resource;
        return blocks;
    }
#endif
};
