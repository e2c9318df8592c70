#pragma once
#include "base/Common.h"

/// The game's JSON tree. Members keep the order in which they were first written. Every scalar is kept and
/// written as a text, so numbers and bare words keep their spelling ("1.50", "007"). Reading never fails:
/// what is missing or of another kind reads as "", 0, false or an empty array.
///
///     int level = answer["user_attr"]["level"].Int();
///     for (const Json& id : answer["ids"].Items()) …
///     for (const auto& [id, mission] : answer["mission_stat_set"].Members()) …
class Json {
public:
    struct Member;
    using ItemList = std::vector<Json>;
    using MemberList = std::vector<Member>;

    /// Nothing: what a missing member reads as.
    Json();
    Json(std::string inText);
    Json(std::string_view inText);
    Json(const char* inText);
    /// "True" or "False".
    Json(bool inValue);
    Json(int inValue);
    Json(int64_t inValue);
    /// Up to 7 and up to 15 significant digits.
    Json(float inValue);
    Json(double inValue);
    static Json Object();
    static Json Array();
    template <class List> static Json ArrayOf(const List& inItems)
    {
        Json result = Array();
        for (const auto& item : inItems)
            result.Add(item);
        return result;
    }

    Json(const Json& inOther);
    Json(Json&& inOther) noexcept;
    Json& operator=(Json inOther) noexcept;
    ~Json();

    bool IsNothing() const { return _kind == EKind::NOTHING; }
    bool IsText() const { return _kind == EKind::TEXT; }
    bool IsArray() const { return _kind == EKind::ARRAY; }
    bool IsObject() const { return _kind == EKind::OBJECT; }

    /// "" for anything but a text; a null in a document reads "null".
    const std::string& Text() const;
    /// The whole text as a decimal number, blanks around it allowed; 0 for any other text.
    int Int() const;
    int64_t Long() const;
    float Float() const;
    double Double() const;
    /// "true" and "false" in any case; any other text is true, and "" is false.
    bool Bool() const;

    /// Elements of an array, or nothing.
    const ItemList& Items() const;
    /// Members of an object, or nothing.
    const MemberList& Members() const;
    /// Items or members.
    size_t Count() const;
    bool Has(std::string_view inKey) const;
    /// Nothing when there is none.
    const Json& operator[](std::string_view inKey) const;
    const Json& operator[](const char* inKey) const { return (*this)[std::string_view(inKey)]; }
    const Json& operator[](size_t inIndex) const;
    const Json& operator[](int inIndex) const { return (*this)[size_t(inIndex)]; }

    /// Adds the member, or replaces its value in place. What is no object becomes one by it.
    Json& Set(std::string_view inKey, Json inValue);
    /// The member for changing; made when it is missing.
    Json& At(std::string_view inKey);
    /// Adds to an array. An object takes it under a fresh unique key. Anything else becomes an array by it.
    Json& Add(Json inValue);
    void Remove(std::string_view inKey);

    /// {"a":"1", "b":[ "x", "y" ]}
    std::string ToText() const;
    /// The same with one element a line, for people to read: level files.
    std::string ToLines() const;
    /// Nothing, and one log line with inSource, line and column, when the text is no JSON or holds too much.
    static Json Parse(std::string_view inText, std::string_view inSource = "JSON",
                      int64_t inMostMemory = MOST_MEMORY);

    /// The compact tagged form that levels, options and caches are stored in.
    std::string ToBinary() const;
    /// Nothing, and one log line with inSource, when the bytes are damaged or hold too much.
    static Json FromBinary(std::string_view inBytes, std::string_view inSource = "binary JSON",
                           int64_t inMostMemory = MOST_MEMORY);

    /// No document is a tenth as deep; damaged ones must not exhaust the stack.
    static constexpr int DEEPEST = 200;
    /// The memory that a document may take, in bytes as `Memory` counts them. The server's tables take 8
    /// million when they hold 5,000 levels.
    static constexpr int64_t MOST_MEMORY = 100'000'000;
    /// What reading this document takes, roughly.
    int64_t Memory() const;

    friend bool operator==(const Json& inA, const Json& inB);

private:
    enum class EKind : uint8_t { NOTHING, TEXT, ARRAY, OBJECT };
    struct Children;

    EKind _kind = EKind::NOTHING;
    std::string _text;
    std::unique_ptr<Children> _children;
};

struct Json::Member {
    std::string key;
    Json value;
};
