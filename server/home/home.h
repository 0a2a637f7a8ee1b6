#pragma once

#include "game/api/player/home.h"
#include "game/api/player/menu.h"
#include "game/api/player/user.h"
#include "server/tables.h"

namespace server {

// What the home screen and the menu offer.
struct HomeTable {
  static constexpr const char* kFile = "home";
  struct Closed {
    FIELDS(title, text, btn1, btn2)
    std::string title, text;
    std::shared_ptr<::HttpRequest::User::SvAccountBtn> btn1, btn2;
  };
  FIELDS(bg_file, bgm_file, train_info, top_banner, btm_banner, btm_banner2, notice, menu_list, gallery_list,
         support_list, closed, today, greet_hours, greet, mes, lmes)
  std::string bg_file, bgm_file, train_info;
  Records<::HttpRequest::Home::SvHomeBanner> top_banner;
  std::shared_ptr<::HttpRequest::Home::SvHomeBanner> btm_banner, btm_banner2;
  Records<::HttpRequest::Home::SvNotice> notice;
  Records<::HttpRequest::Util::SvMenuLink> menu_list;
  Records<::HttpRequest::Menu::SvGallery> gallery_list;
  Records<::HttpRequest::Menu::SvSupport> support_list;
  Closed closed;
  struct Today {
    struct Note {
      FIELDS(title, text)
      std::string title, text;
    };
    FIELDS(port, notes)
    std::string port;
    Records<Note> notes;
  };
  Records<Today> today;  // by weekday, from Sunday on
  struct Greeting {
    FIELDS(chara_id, voice, mes)
    int chara_id = 0;
    std::string voice;
    Array<std::string> mes;  // one for each of the hours
  };
  Array<int> greet_hours;  // with which the parts of a day begin
  Records<Greeting> greet;
  Records<::HttpRequest::Home::SvHomeMessage> mes, lmes;  // by idol
};

}  // namespace server
