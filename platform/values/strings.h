#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Texts are UTF-8; case and blanks are those of ASCII, whatever the device's language.

// Without the blanks and line ends around it.
std::string_view trim(std::string_view text);
// The parts between the separators, empty ones too; always at least one. They refer to the text.
std::vector<std::string_view> split(std::string_view text, char separator);
std::string lowerCase(std::string_view text);
bool equalIgnoringCase(std::string_view a, std::string_view b);

// For a part of an address: all but letters, digits and "-._~" becomes "%" and two digits.
std::string escapeUrl(std::string_view text);
// What is no escape stays as it is.
std::string unescapeUrl(std::string_view text);

}  // namespace platform
