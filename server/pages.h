#pragma once

#include <functional>
#include <map>
#include <string>

namespace server {

// Pages that the server writes itself, beside those in content/html: by the folder below "html" in which they
// lie. Each gets the page's number, "html/odds/10.html", and returns its document, which may be empty.
using PageWriter = std::function<std::string(int number)>;
inline std::map<std::string, PageWriter>& pages() {
  static std::map<std::string, PageWriter> pages;
  return pages;
}

// One with its title and what it says.
constexpr const char* kPage = "<html>\n<head><title>{0}</title></head>\n<body>\n{1}</body>\n</html>\n";

}  // namespace server
