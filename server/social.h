#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace server {

// How the server asks the social network whose session a token is. Until there is a way to ask, nobody can
// prove that an account is theirs, and none moves by it.
struct SocialNetwork {
  std::function<std::optional<std::int64_t>(const std::string& token)> userOf = [](auto&) {
    return std::optional<std::int64_t>();
  };
};
SocialNetwork& socialNetwork();

}  // namespace server
