/*
 * Reads the rows that describe a call's parameters and checks values against them while compiling.
 * TakeFrom cuts one parameter off the row, and Fit walks the whole row with it, comparing each
 * form with the one FORM_OF finds for the value's type. MRVServer uses Fit as the condition of its
 * functions, so a call with wrong values does not compile. ToText then turns each value that
 * passed into its text.
 */
#pragma once
#include "base/Fields.h"

/// A parameter as the rows of `ServerApis.inc` write it: "stage:int", "attr_set:json", "group_id?".
struct ServerParameter {
    // Both are views into the row, whose text must outlive them.
    std::string_view name, form = "text";
    bool canBeAbsent = false;

    /// Takes the next one off a row.
    static constexpr ServerParameter TakeFrom(std::string_view& ioRow)
    {
        // For the last parameter find gives npos, and the minimum turns that into the rest of the
        // row.
        const size_t length = std::min(ioRow.find(' '), ioRow.size());
        ServerParameter result{ioRow.substr(0, length)};
        // The space goes too, if there is one. From "stage:int group_id?" the first call takes 9
        // characters and removes 10; the second takes 9 and removes 9, which leaves the row empty
        // and ends the loop in Fit.
        ioRow.remove_prefix(std::min(length + 1, ioRow.size()));
        // The question mark has to go before the colon is looked for, or "stage:int?" would get
        // the form "int?".
        if (result.name.ends_with('?')) {
            result.canBeAbsent = true;
            result.name.remove_suffix(1);
        }
        if (const size_t colon = result.name.find(':'); colon != result.name.npos) {
            result.form = result.name.substr(colon + 1);
            result.name = result.name.substr(0, colon);
        }
        return result;
    }
    /// The player's own id, which nobody has to give.
    constexpr bool IsUserId() const { return name == "user_id"; }

    // The first match counts. bool must stand before the integral types, as it is one of them and
    // would otherwise travel as 1 or 0. A type that matches nothing, such as std::nullopt_t, is
    // "none".
    template <class T>
    static constexpr std::string_view FORM_OF = std::same_as<T, bool>                             ? "flag"
                                                : std::integral<T> || std::is_enum_v<T>           ? "int"
                                                : std::same_as<T, Json>                           ? "json"
                                                : std::same_as<T, std::vector<std::string>>       ? "list"
                                                : std::convertible_to<const T&, std::string_view> ? "text"
                                                                                                  : "none";
    /// Whether values of these types can be given for the parameters of the row.
    template <class... Values> static constexpr bool Fit(std::string_view inRow)
    {
        constexpr std::array<std::string_view, sizeof...(Values)> FORMS = {FORM_OF<Values>...};
        size_t given = 0;
        while (!inRow.empty()) {
            const ServerParameter parameter = TakeFrom(inRow);
            if (parameter.IsUserId())
                continue;
            // Values left out at the end count as absent ones.
            const std::string_view form = given < FORMS.size() ? FORMS[given] : "none";
            if (form == "none" ? !parameter.canBeAbsent : form != parameter.form)
                return false;
            ++given;
        }
        // Fails when there are more values than parameters. For "user_id stage:int group_id?" one
        // int fits, as does an int with a text, but a third value does not.
        return given >= FORMS.size();
    }

    /// A value as it travels.
    template <class T> static std::optional<std::string> ToText(const T& inValue)
    {
        constexpr std::string_view FORM = FORM_OF<T>;
        if constexpr (FORM == "flag")
            return inValue ? "True" : "False";
        else if constexpr (FORM == "int")
            return std::to_string(int64_t(inValue));
        else if constexpr (FORM == "json")
            return inValue.IsNothing() ? "" : inValue.ToText();
        else if constexpr (FORM == "list")
            return Text::Join(inValue, ",");
        else if constexpr (FORM == "text")
            return std::string(inValue);
        else
            return std::nullopt;
    }
};
