#pragma once
#include "base/Common.h"

/// The developers' chat, at the address in the build settings.
namespace DeveloperChat {
struct Attachment {
    std::string_view color, title, text;
};

bool IsThere();
/// Nobody waits for it, and nothing happens without an address.
void Post(std::string_view inText, std::initializer_list<Attachment> inAttachments);
} // namespace DeveloperChat
