#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace QRVFW::Http {

// How the fields of a request travel. Client and server share it.

// A field's name or value in a query; blanks become "+".
std::string escapeField(std::string_view text);
std::string unescapeField(std::string_view text);

// Scrambles the field string into the one value "param". It hides nothing from whoever knows this rule; the
// key only lets the server see that nobody changed the fields.
std::string scramble(std::string_view fields, std::string_view key, std::string_view pad);
// The field string; none when the value is damaged or was made with another key.
std::optional<std::string> unscramble(std::string_view value, std::string_view key, std::string_view pad);

}  // namespace QRVFW::Http
