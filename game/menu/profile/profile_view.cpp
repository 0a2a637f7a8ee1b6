/*
 * Builds the tabs and buttons when the view awakes, then fills the pages from what its owner hands
 * over. Input travels the other way: a toggle, button or finished text field ends in one of the
 * view's callbacks. The names, the comment and the photo title each keep a fallback text beside
 * their input field, which the setters renew and which returns when a text can't stand. The open
 * tab is kept in a static, so it outlives the view.
 */
#include "game/menu/profile/profile_view.h"

#include "framework/core/time.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/menu/profile/name_rules.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"

KNOWN(Vexa::Scenes::UserProf::View)

namespace Vexa::Scenes::UserProf {

using Objects = QRVFW::uGUI::Manager;
using Time = QRVFW::Common::Time::Manager;

static void setNumber(const platform::Ref<platform::Text>& text, std::int64_t number) {
  text->setText(std::to_string(number));
}

// ---------------------------------------------------------------- tabs and buttons

void View::awake() {
  createTabs();
  createButtons();
  // The tap button belongs to full screen alone, so it stays hidden until SetFullScreen(true).
  ui_selectcard_tap_btn->onClick().add({this, [this] { onClickFullScreenTap(); }});
  ui_selectcard_tap_btn->node().setActive(false);
}

void View::createTabs() {
  static constexpr const char* kLabels[kTabs] = {"ユーザー情報", "引き継ぎ\nID確認", "推しフォト"};
  const NodeRef pages[kTabs] = {ui_userinfo_base, ui_transfer_base, ui_selectcard_base};
  auto group = null_ui_btn_tab->component<platform::ToggleGroup>();
  for (int tab = 0; tab < kTabs; ++tab) {
    auto button = Objects::Create("Prefabs/UI/Common/ui_btn_tab_vertical", {.root = null_ui_btn_tab});
    button->find("anim_root/btn_tab_off/txt_desc")->component<platform::Text>()->setText(kLabels[tab]);
    tgl[tab] = button->component<platform::Toggle>();
    tgl[tab]->setGroup(group);
    tgl[tab]->onValueChanged().add({this, [this, tab](bool on) { openTab(tab, on); }});
    pages[tab]->setActive(false);
  }
  // By now every page is hidden and every toggle has its listener, so switching on the remembered
  // tab opens its page through openTab. The clamp keeps a number from outside in range: 7 becomes
  // 2, and -1 becomes 0.
  tgl[std::clamp(_fast_tab, 0, kTabs - 1)]->setOn(true);
  // Added after the first tab is on, so that opening the profile doesn't play the tab sound.
  for (auto& toggle : tgl)
    toggle->onValueChanged().add({this, [](bool on) {
                                    if (on) Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0001);
                                  }});
}

// Runs for both toggles of a switch: the one going off only hides its page, while the one going on
// shows its page, becomes the remembered tab and is reported.
void View::openTab(int tab, bool on) {
  const NodeRef pages[kTabs] = {ui_userinfo_base, ui_transfer_base, ui_selectcard_base};
  pages[tab]->setActive(on);
  if (!on) return;
  _fast_tab = tab;
  onClickTab(tab);
}

void View::createButtons() {
  using Common::UI::CommonButton::ButtonManager;
  using Type = ButtonManager::Type;
  // `act` refers to the view's own member and is no copy, so a callback assigned after awake is
  // still the one that a click calls. Pass only members here, as a temporary would be gone by the
  // time of the click.
  auto create = [this](const NodeRef& anchor, Type type, const char* label, const platform::Callback<>& act,
                       bool twoLines = false) {
    auto button = ButtonManager::CreateButton(type, label, anchor, {this, [&act] { act(); }}, twoLines);
    button->node().rect()->stretch();
  };
  create(null_ui_btn_achievement, Type::BlueM, "実績へ", onClickAchievement);
  create(ui_transfer_user_id_copy_btn, Type::WhiteL, "コピー", onClickIdCopy);
  create(ui_transfer_achievement_btn, Type::BlueM, "受賞履歴", onClickAwardsReceived);
  create(ui_transfer_birthday_set_btn, Type::WhiteM, "誕生日\n設定", onClickSetBirthday, true);
  create(ui_transfer_twitter_btn, Type::WhiteM, "Twitter\n引き継ぎ", onClickRegistTwitter, true);
  create(ui_transfer_password_btn, Type::WhiteM, "引き継ぎ\nコード発行", onClickRegistTransfer, true);
  create(ui_selectcard_full_btn, Type::WhiteS2, "全画面表示", onClickFullScreen);
}

// ---------------------------------------------------------------- the player's own words

void View::setText(const InputRef& input, std::string& fallback, const std::string& text) {
  // The fallback is renewed even during typing, so a field emptied then goes back to the newest
  // text.
  fallback = text;
  if (!input->editing()) input->setText(text);  // a reply doesn't take away what is being typed
}

// Call it once for each view, since it adds listeners to the fields and removes none. Without a
// known card the picture stays as it is.
void View::SetUserinfoUserProf(const Photo& first) {
  if (auto card = first ? CardData::getByBaseId(first->base_id) : nullptr) draw(ui_userinfo_photo_base, card);
  auto listen = [this](const InputRef& input, const platform::Callback<const std::string&>& edited) {
    // The check comes before the text is read, so what gets reported is the mended text.
    input->onEndEdit().add({this, [this, &edited, field = input] {
                              CheckInputField();
                              edited(field->text());
                            }});
  };
  listen(input_first_name, onEditFirstName);
  listen(input_last_name, onEditLastName);
  listen(input_nick_name, onEditNickName);
  listen(input_user_name, onEditUserName);
  listen(input_comment, onEditComment);
}

void View::SetUserInfoUserName(const Profile& profile) {
  first_name(profile.first_name);
  last_name(profile.last_name);
  nick_name(profile.nick_name);
  user_name(profile.user_name);
  comment(profile.profile);
  select_icon = 0;
}

// The end of any one edit checks all five fields, each paired with the text it falls back to.
void View::CheckInputField() {
  NameRules::Check({input_user_name, default_user_name}, {{input_first_name, default_first_name},
                                                          {input_last_name, default_last_name},
                                                          {input_nick_name, default_nick_name},
                                                          {input_comment, default_comment}});
}

// ---------------------------------------------------------------- the producer, and moving to another device

void View::SetTransferUserProf(const std::string& userId, const Profile& profile) {
  ui_transfer_user_id->setText(userId);
  setNumber(ui_transfer_user_rank, profile.lv);
  // With max_exp 1200 and exp 950, 250 remain.
  setNumber(ui_transfer_user_rank_remain, profile.max_exp - profile.exp);

  // A birthday needs both parts: month 4 with date 0 still shows the button for setting it.
  bool hasBirthday = profile.birth_month > 0 && profile.birth_date > 0;
  ui_transfer_birthday_base->setActive(hasBirthday);
  ui_transfer_birthday_set_btn->setActive(!hasBirthday);
  setNumber(ui_transfer_birthday_month, profile.birth_month);
  setNumber(ui_transfer_birthday_day, profile.birth_date);

  constexpr std::int64_t kDay = 24 * 60 * 60 * 1000;
  auto start = QRVFW::Common::Time::UnixTime::ConvertDateTime(profile.game_start);
  setNumber(ui_transfer_start_year, start.year);
  setNumber(ui_transfer_start_month, start.month);
  setNumber(ui_transfer_start_day, start.day);
  // Counts full spans of 24 hours in milliseconds, the first being day 1: 90,000,000 ms after the
  // start gives 90,000,000 / 86,400,000 = 1, plus 1, so day 2. Midnight plays no part.
  setNumber(ui_transfer_start_elapse, (Time::clientTime() - profile.game_start) / kDay + 1);
}

void View::SetTransferStatus(bool hasPassword, bool hasTwitter) {
  ui_transfer_password_set->setActive(hasPassword);
  ui_transfer_password_unset->setActive(!hasPassword);
  ui_transfer_twitter_set->setActive(hasTwitter);
  ui_transfer_twitter_unset->setActive(!hasTwitter);
}

// ---------------------------------------------------------------- favourite photos

void View::draw(const NodeRef& anchor, const CardData::Ref& card) {
  using Picture = Common::UI::CardImage::View;
  // Walks a copy of the list, because removing a child may change the anchor's own list.
  for (auto* child : std::vector(anchor->children())) child->remove();
  auto picture = Objects::Create<Picture>(Picture::MEDIUM, {.root = anchor});
  picture->SpecialMarkDisp(false);
  picture->SetCardData(card);
}

void View::SetSelectCardUserProf(const Photos& photos, const std::string& title) {
  // Stops at the shorter of the two: of 7 photos 5 are drawn, and of 3 the last two places stay
  // untouched. A place without a known card is skipped and gets no listeners.
  for (int place = 0; place < std::min(kPhotos, static_cast<int>(photos.size())); ++place) {
    auto card = photos[place] ? CardData::getByBaseId(photos[place]->base_id) : nullptr;
    if (!card) continue;
    draw(ui_selectcard_photo_list[place], card);
    auto& button = ui_selectcard_photo_btn_list[place];
    // Cleared first, so that filling the page again doesn't report one tap twice.
    button->onClick.clear();
    button->onLongPress.clear();
    button->onClick.add({this, [this, place] { onClickBaseCard(place); }});
    button->onLongPress.add({this, [this, place] { onLongBaseCard(place); }});
  }
  ui_selectcard_title_input->onEndEdit().add({this, [this] { finishTitle(); }});
  SetSelectCardTitle(title);
}

void View::SetSelectCardUserProf(int place, const CardData::Ref& card) {
  draw(ui_selectcard_photo_list[place], card);
  // The first favourite is also the picture on the user page, so both must change together.
  if (place == 0) draw(ui_userinfo_photo_base, card);
}

void View::SetSelectCardTitle(const std::string& title) {
  if (title.empty()) return;
  ui_selectcard_title_input->setText(title);
  selectcard_title = title;
}

void View::RestoreSelectCardTitle() { ui_selectcard_title_input->setText(selectcard_title); }

void View::finishTitle() {
  std::string title = ui_selectcard_title_input->text();
  // The new title is only reported. selectcard_title keeps the former one until SetSelectCardTitle
  // is called, so RestoreSelectCardTitle can still undo the edit.
  if (!NameRules::IsEmpty(title)) return onEditPhotoTitle(title);
  RestoreSelectCardTitle();
  NameRules::TellEmpty();
}

// The full-screen button merely reports its click, so the owner has to call this for the mode to
// change.
void View::SetFullScreen(bool on) {
  is_fullscreen = on;
  ui_animation->setTrigger(on ? "ExpansionTrigger" : "ContractionTrigger");
  ui_selectcard_guide_base->setActive(!on);
  ui_selectcard_title_input_mark->setActive(!on);
  ui_selectcard_tap_btn->node().setActive(on);
}

}  // namespace Vexa::Scenes::UserProf
