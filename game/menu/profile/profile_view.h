#pragma once

#include <array>

#include "game/api/player/user.h"
#include "game/data/card_data.h"
#include "game/data/ends_with_start.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::UserProf {

// The layout of the profile: three pages beside a column of tabs. It checks what the player types and reports
// all they do; the scene asks the server.
class View final : public platform::Component {
 public:
  template <class T>
  using Ref = platform::Ref<T>;
  using Node = platform::Node;
  using NodeRef = Ref<Node>;
  using TextRef = Ref<platform::Text>;
  using InputRef = Ref<platform::InputField>;
  using Profile = ::HttpRequest::User::SvUserProfile;
  using Photo = platform::Shared<::HttpRequest::User::SvSelectCard>;
  using Photos = ::HttpRequest::Records<::HttpRequest::User::SvSelectCard>;
  enum Tab { kUserInfo, kTransfer, kFavourites, kTabs };
  static constexpr int kPhotos = 5;

  FIELDS(ui_animation, null_ui_btn_tab, null_ui_btn_achievement, ui_userinfo_base, ui_userinfo_photo_base,
         input_first_name, input_last_name, input_nick_name, input_user_name, input_comment, ui_transfer_base,
         ui_transfer_user_id, ui_transfer_user_id_copy_btn, ui_transfer_achievement_btn,
         ui_transfer_start_year, ui_transfer_start_month, ui_transfer_start_day, ui_transfer_start_elapse,
         ui_transfer_user_rank, ui_transfer_user_rank_remain, ui_transfer_birthday_base,
         ui_transfer_birthday_month, ui_transfer_birthday_day, ui_transfer_birthday_set_btn,
         ui_transfer_twitter_btn, ui_transfer_twitter_set, ui_transfer_twitter_unset,
         ui_transfer_password_btn, ui_transfer_password_set, ui_transfer_password_unset, ui_selectcard_base,
         ui_selectcard_photo_list, ui_selectcard_photo_btn_list, ui_selectcard_title_input,
         ui_selectcard_title_input_mark, ui_selectcard_full_btn, ui_selectcard_guide_base,
         ui_selectcard_tap_btn)

  // ---- what the player does

  platform::Callback<> onClickAchievement, onClickRegistTransfer, onClickRegistTwitter, onClickIdCopy,
      onClickAwardsReceived, onClickSetBirthday, onClickFullScreen, onClickFullScreenTap;
  platform::Callback<int> onClickBaseCard, onLongBaseCard;  // the place of a photo
  // A text that has been finished, and mended where it couldn't stand.
  platform::Callback<const std::string&> onEditFirstName, onEditLastName, onEditNickName, onEditUserName,
      onEditComment, onEditPhotoTitle;
  platform::Callback<int> onClickTab;

  // ---- the names and the comment; what is set is also what an emptied field goes back to

  std::string first_name() const { return input_first_name->text(); }
  std::string last_name() const { return input_last_name->text(); }
  std::string nick_name() const { return input_nick_name->text(); }
  std::string user_name() const { return input_user_name->text(); }
  std::string comment() const { return input_comment->text(); }
  void first_name(const std::string& text) { setText(input_first_name, default_first_name, text); }
  void last_name(const std::string& text) { setText(input_last_name, default_last_name, text); }
  void nick_name(const std::string& text) { setText(input_nick_name, default_nick_name, text); }
  void user_name(const std::string& text) { setText(input_user_name, default_user_name, text); }
  void comment(const std::string& text) { setText(input_comment, default_comment, text); }
  int select_icon = 0;  // none can be chosen yet

  // ---- the pages

  // The page that a new view opens with, and then the open one.
  static void SetFastTab(int tab) { _fast_tab = tab; }
  static int GetFastTab() { return _fast_tab; }

  // `first` is the player's first favourite photo.
  void SetUserinfoUserProf(const Photo& first);
  void SetUserInfoUserName(const Profile& profile);
  void SetTransferUserProf(const std::string& userId, const Profile& profile);
  void SetTransferStatus(bool hasPassword, bool hasTwitter);
  void SetSelectCardUserProf(const Photos& photos, const std::string& title);
  void SetSelectCardUserProf(int place, const CardData::Ref& card);
  // Nothing changes for an empty one.
  void SetSelectCardTitle(const std::string& title);
  void RestoreSelectCardTitle();  // the last one that was set, or none
  // Only the photos and their title remain on the screen.
  void SetFullScreen(bool on);
  bool IsFullScreen() const { return is_fullscreen; }
  // Puts back what can't stand, and says why.
  void CheckInputField();

  void awake() override;

 private:
  void createTabs();
  void createButtons();
  void openTab(int tab, bool on);
  static void setText(const InputRef& input, std::string& fallback, const std::string& text);
  static void draw(const NodeRef& anchor, const CardData::Ref& card);
  void finishTitle();

  static inline int _fast_tab = 0;
  static inline const EndsWithStart kEnds{_fast_tab};

  Ref<platform::Animator> ui_animation;
  NodeRef null_ui_btn_tab, null_ui_btn_achievement;
  std::array<Ref<platform::Toggle>, kTabs> tgl;

  NodeRef ui_userinfo_base, ui_userinfo_photo_base;
  InputRef input_first_name, input_last_name, input_nick_name, input_user_name, input_comment;
  std::string default_first_name, default_last_name, default_nick_name, default_user_name, default_comment;

  NodeRef ui_transfer_base, ui_transfer_user_id_copy_btn, ui_transfer_achievement_btn;
  TextRef ui_transfer_user_id, ui_transfer_start_year, ui_transfer_start_month, ui_transfer_start_day,
      ui_transfer_start_elapse, ui_transfer_user_rank, ui_transfer_user_rank_remain;
  NodeRef ui_transfer_birthday_base, ui_transfer_birthday_set_btn;
  TextRef ui_transfer_birthday_month, ui_transfer_birthday_day;
  NodeRef ui_transfer_twitter_btn, ui_transfer_twitter_set, ui_transfer_twitter_unset;
  NodeRef ui_transfer_password_btn, ui_transfer_password_set, ui_transfer_password_unset;

  NodeRef ui_selectcard_base;
  std::array<NodeRef, kPhotos> ui_selectcard_photo_list;
  std::array<Ref<ButtonLongPress>, kPhotos> ui_selectcard_photo_btn_list;
  InputRef ui_selectcard_title_input;
  NodeRef ui_selectcard_title_input_mark, ui_selectcard_full_btn, ui_selectcard_guide_base;
  Ref<platform::Button> ui_selectcard_tap_btn;
  std::string selectcard_title;  // the last one shown
  bool is_fullscreen = false;
};

}  // namespace Vexa::Scenes::UserProf
