#pragma once
#include "base/Common.h"
#include <memory_resource>

/// The base of a kind of objects that a frame walks through by the thousand. They lie side by side in blocks
/// of their own: strewn among all else, waiting for their memory would be most of the work. Main thread only.
template <class Kind> class KeptTogether {
// The sanitiser only watches over what comes from the general store.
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
