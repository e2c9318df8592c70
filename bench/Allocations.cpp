/*
 * Replaces the program's global operator new and delete, so that ordinary, array and nothrow
 * requests raise one shared counter.
 */
#include "Allocations.h"
#include <cstdlib>
#include <new>

int64_t ALLOCATIONS = 0;

void* operator new(size_t inSize)
{
    ++ALLOCATIONS;
    if (void* place = std::malloc(inSize))
        return place;
    throw std::bad_alloc();
}
void operator delete(void* inPlace) noexcept
{
    std::free(inPlace);
}
void operator delete(void* inPlace, size_t) noexcept
{
    std::free(inPlace);
}
