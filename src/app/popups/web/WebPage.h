#pragma once
#include "base/Common.h"

/// One of our own pages, as far as the game can show it: blocks, one below the other. Pages are well-formed
/// XML. Elements that name a language ("lang") count only for its readers; scripts and styles don't count at
/// all.
struct WebPage {
    enum EKind { TITLE, HEADING, PARAGRAPH, ITEM, LINK, FIELD, SEND };
    struct Block {
        EKind kind;
        /// Of a field: what it shows while it is empty.
        std::string text;
        /// Where a link leads, and where a button sends all fields.
        std::string address;
        /// Of a field.
        std::string id, name, value;
    };
    std::vector<Block> blocks;

    /// None when the text is no such page. Addresses become whole ones.
    static std::optional<WebPage> Read(std::string_view inText, const std::string& inAddress,
                                       std::string_view inLanguage);
};

/// The one thing that the game's own script may do to a page: functions that set the values of elements.
namespace PageScript {
/// By the ids of the elements.
using Values = std::vector<std::pair<std::string, std::string>>;

std::string Function(std::string_view inName, const Values& inValues);
/// What a call like "applyParam()" sets. Its function ends at the first statement of another kind.
Values Run(std::string_view inScript, std::string_view inCall);
} // namespace PageScript
