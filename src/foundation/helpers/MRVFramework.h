#pragma once
#include "engine/Component.h"
#include <any>

/// Small parts that any game can use.
namespace MRVFramework {
/// A set of up to 32 marks.
class Flags {
public:
    explicit Flags(uint32_t inFlags = 0) : _data(inFlags) {}
    void Reset(uint32_t inFlags) { _data = inFlags; }
    void Clear() { _data = 0; }
    void Add(uint32_t inFlags) { _data |= inFlags; }
    void Remove(uint32_t inFlags) { _data &= ~inFlags; }
    /// All of them.
    bool Has(uint32_t inFlags) const { return (_data & inFlags) == inFlags; }
    uint32_t value() const { return _data; }
    bool IsEmpty() const { return _data == 0; }

private:
    uint32_t _data;
};

/// A component for nothing but the suspended steps that others start on it.
class RoutineManager : public Component {};

/// Marks a stretch for a profiler of the maker's own. Ours samples the stack, and needs none.
namespace MRVProfiler {
inline void Begin(std::string_view) {}
inline void End() {}
} // namespace MRVProfiler

struct EventParameters {
    std::vector<std::any> data;
    bool stopImmediatePropagation = false;
};

/// Events of a social platform.
namespace SNSEvent {
constexpr const char *COMPLETE = "sns_complete", *LOGIN = "sns_login",
                     *COMPLETED_AGE_AUTH = "sns_completed_age_auth", *LOGOUT = "sns_logout",
                     *UNREGISTERED = "sns_unregistered", *GUEST_LOGIN = "sns_guest_login",
                     *ERROR = "sns_error";
} // namespace SNSEvent
} // namespace MRVFramework
