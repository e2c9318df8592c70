#include "base/StackTrace.h"
#include "base/TypeName.h"
#include <dlfcn.h>
#include <execinfo.h>

static thread_local StackTrace LAST_ERROR;

// Every `throw` of the program comes through here on its way to the language's own function: by the time that
// an error is caught, the calls that led to it are gone.
extern "C" void __cxa_throw(void* inError, void* inType, void (*inDestroy)(void*))
{
    LAST_ERROR = StackTrace::Here();
    static const auto onwards =
        reinterpret_cast<void (*)(void*, void*, void (*)(void*))>(dlsym(RTLD_NEXT, "__cxa_throw"));
    onwards(inError, inType, inDestroy);
    std::abort();
}

StackTrace StackTrace::Here()
{
    StackTrace trace;
    trace._count = backtrace(trace._calls.data(), int(trace._calls.size()));
    return trace;
}

StackTrace StackTrace::OfLastError()
{
    return LAST_ERROR;
}

std::string StackTrace::Text() const
{
    std::string text;
    // The first is the taking of the trace itself.
    for (int i = 1; i < _count; ++i) {
        // The trace holds where each call returns to: behind the call, which may be past its function's end.
        const char* call = static_cast<char*>(_calls[i]) - 1;
        Dl_info place{};
        dladdr(call, &place);
        const std::string_view file = place.dli_fname ? place.dli_fname : "?";
        const void* start = place.dli_sname ? place.dli_saddr : place.dli_fbase;
        char offset[32];
        std::snprintf(offset, sizeof offset, "+0x%zx\n", size_t(call - static_cast<const char*>(start)));
        text += place.dli_sname ? ReadableTypeName(place.dli_sname)
                                : std::string(file.substr(file.rfind('/') + 1));
        text += offset;
    }
    return text;
}
