#pragma once
#include "base/Json.h"

/// How the game and its server write to each other; both sides use it.
namespace ServerWire {
using Parameters = std::vector<std::pair<std::string, std::string>>;
/// What guests send for their `device_id`.
constexpr const char* GUEST_DEVICE_ID = "guest_device_id";
/// What tools name as their system at the log-in.
constexpr const char* TOOL_OS = "e";

/// The text that the keys of the game server come from. Another server has another.
const std::string& GameScrambler();
/// The body of a POST with these parameters, scrambled with another key each time.
std::string WriteRequest(const Parameters& inParameters, const std::string& inScrambler = GameScrambler());
/// None for a damaged body.
std::optional<Parameters> ReadRequest(std::string_view inBody,
                                      const std::string& inScrambler = GameScrambler());

/// What an answer's header "Content-Type" says when its body is packed.
constexpr const char* PACKED = "custom/gzip";
/// The packed body of an answer. The time is the server's, in milliseconds since 1970.
std::string WriteAnswer(double inTime, const Json& inData);
/// The text of an answer: {"_stm":"1715043600000", "data":{…}}. None for a damaged body.
std::optional<std::string> ReadAnswer(std::string_view inContentType, const std::string& inBody);
} // namespace ServerWire
