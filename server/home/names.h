#pragma once

#include "server/home/player.h"

namespace server {

// Refuses a text with a word that isn't allowed, or one that is too long.
void checkName(const std::string& name, int code);
void checkProfile(const std::string& text);

// Whether there is nothing to read in it.
bool isBlank(const std::string& name);

// Takes the four names of a request; where nothing was written, the old one stays.
template <class Request>
void setNames(User::SvUser& user, const Request& asked) {
  auto set = [](std::string& name, const std::string& asked, int code) {
    if (isBlank(asked)) return;
    checkName(asked, code);
    name = asked;
  };
  set(user.first_name, asked.first_name, Code::REGIST_FIRST_NAME_NG_WORD);
  set(user.last_name, asked.last_name, Code::REGIST_LAST_NAME_NG_WORD);
  set(user.nick_name, asked.nick_name, Code::REGIST_NICK_NAME_NG_WORD);
  set(user.user_name, asked.user_name, Code::REGIST_USER_NAME_NG_WORD);
}

}  // namespace server
