/*
 * Builds the windows in which the player types names or a birthday. Each Create function makes the
 * window, sets the flags that say which kind it is and then calls Setup, which listens to the
 * fields and opens it. The end of an edit leads to CheckInputField, which corrects names through
 * NameRules and dates by itself. Messages and the last question share one dialog, so no second one
 * opens over the first.
 */
#include "game/menu/profile/name_window.h"

#include <algorithm>
#include <charconv>
#include <chrono>

#include "framework/http/define.h"
#include "game/menu/profile/name_rules.h"
#include "game/ui/window/own_frame.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Tutorial::NameEntry::UI::View)

namespace Vexa::Scenes::Tutorial::NameEntry::UI {

using Common::UI::BaseWindow::Frame;
using platform::Ref;
using Layer = QRVFW::uGUI::Layer;

namespace {

// The pass that hangs around a producer's neck, as the frame of the first two windows.
constexpr const char* kPass = "Prefabs/Scenes/Tutorial/NameEntry/UI/pass";
constexpr const char* kBack = "Prefabs/Scenes/Tutorial/NameEntry/UI/pass_back";
constexpr const char* kNames = "Prefabs/Scenes/Tutorial/NameEntry/UI/ui_entry_name";
constexpr const char* kBirthday = "Prefabs/Scenes/Tutorial/NameEntry/UI/ui_entry_birth";
constexpr platform::Color kPlain{0, 0, 0, 1}, kRefused{1, 0, 0, 1};

// The whole text has to be a number. "12" gives 12, while "", "12a" and a number too big for an
// int give 0, which the callers take as not given.
int number(const std::string& text) {
  int value = 0;
  auto end = text.data() + text.size();
  auto read = std::from_chars(text.data(), end, value);
  return read.ec == std::errc() && read.ptr == end ? value : 0;
}

// 29 in February, since nobody tells their year.
int daysOf(int month) {
  using namespace std::chrono;
  // 2000 was a leap year. The month has to be 1 to 12, which checkBirthday sees to before it asks.
  return static_cast<int>(unsigned((year{2000} / static_cast<unsigned>(month) / last).day()));
}

}  // namespace

// ---------------------------------------------------------------- the three windows

Ref<View> View::CreateName(platform::Callback<> closed) {
  auto window = fill<View>(OwnFrame::create(kPass, "名前入力", Layer::UI, false), kNames, Layer::UI);
  // Set before Setup, which reads it to choose the labels to colour.
  window->_entry_name = true;
  window->Setup(std::move(closed));
  return window;
}

Ref<View> View::CreateBirth(platform::Callback<> closed) {
  auto window = fill<View>(OwnFrame::create(kBack, "誕生日登録", Layer::UI, false), kBirthday, Layer::UI);
  window->_entry_birth = true;
  window->Setup(std::move(closed));
  return window;
}

Ref<View> View::CreateBirthProf(platform::Callback<> closed) {
  auto window = CreateBase<View>("誕生日登録", kBirthday, {});
  // Both flags: the first marks a birthday window, the second lets checkBirthday switch the button
  // that only this kind has.
  window->_entry_birth = window->_entry_birth_prof = true;
  window->Setup(std::move(closed));
  // The same prefab serves both birthday windows, so the profile puts its own words over the texts
  // there.
  window->title_born_date->setText("誕生日");
  window->info_born_date->setText("※一度登録すると変更することは出来ません。");
  window->BaseWindowView()->SetButtonType(Frame::BUTTON_TYPE::Type2);
  window->SetButtonColor(0, BUTTON_COLOR::White);
  window->SetButtonColor(1, BUTTON_COLOR::Blue);
  return window;
}

void View::Setup(platform::Callback<> closed) {
  // One list for all the kinds of window; a field that the prefab lacks is empty and skipped.
  for (auto& input : {input_first_name, input_last_name, input_nick_name, input_user_name, input_birth_month,
                      input_birth_day})
    if (input) input->onEndEdit().add({this, [this] { CheckInputField(); }});
  if (_entry_name)
    markRefused(0);
  else
    title_born_date->setColor(kPlain);
  SetCloseWindowDelegate(std::move(closed));
  OpenWindow();
}

// ---------------------------------------------------------------- what stands in it

void View::setName(const Input& input, std::string& fallback, const std::string& name) {
  // The name is also kept as the fallback that NameRules::Check shows again when an edit breaks a
  // rule.
  fallback = name;
  input->setText(name);
}

int View::birth_month() const { return number(input_birth_month->text()); }
int View::birth_day() const { return number(input_birth_day->text()); }
// 0 is shown as an empty field, and an empty field is read as 0, so "not given" survives the way
// there and back.
void View::birth_month(int month) { input_birth_month->setText(month ? std::to_string(month) : ""); }
void View::birth_day(int day) { input_birth_day->setText(day ? std::to_string(day) : ""); }

void View::CheckInputField() { _entry_name ? checkNames() : checkBirthday(); }

void View::checkNames() {
  // The user name goes first, since it alone needs two letters.
  NameRules::Check({input_user_name, default_user_name}, {{input_first_name, default_first_name},
                                                          {input_last_name, default_last_name},
                                                          {input_nick_name, default_nick_name}});
}

// Moves a typed date to the nearest one that exists. 2 and 30 become 2 and 29, 13 and 31 become 12
// and 31, and a text that isn't a number reads as 0 and becomes 1. Empty fields stay empty.
void View::checkBirthday() {
  std::pair before(birth_month(), birth_day());
  // Taken before the fields are rewritten, for the message tells both the typed date and the new
  // one.
  std::string typed = birthday();
  // While the month is empty, the day is held against January, so that up to 31 is allowed.
  int month = 1;
  // The month comes first because the last day depends on it.
  if (!input_birth_month->text().empty()) birth_month(month = std::clamp(birth_month(), 1, 12));
  if (!input_birth_day->text().empty()) birth_day(std::clamp(birth_day(), 1, daysOf(month)));
  if (_entry_birth_prof)
    BaseWindowView()->GetButton(1)->setInteractable(birth_month() != 0 && birth_day() != 0);
  // Compares numbers, not texts: "02" turns into "2" without a message.
  if (before != std::pair(birth_month(), birth_day()))
    tell("確認", platform::format("{0}は、カレンダーにありません。\n{1}に直しましたので、ご確認ください。",
                                  typed, birthday()));
}

std::string View::birthday() const {
  const std::string &month = input_birth_month->text(), &day = input_birth_day->text();
  return (month.empty() ? "" : month + "月") + (day.empty() ? "" : day + "日");
}

void View::tell(const char* title, const std::string& what) {
  // While a dialog is open, another message is dropped.
  if (dialog_) return;
  dialog_ = Dialog::UI::View::Create({.title = title,
                                      .msg = what,
                                      .size = Dialog::Size::S,
                                      .buttons = Dialog::Button::Close(),
                                      .layer = Layer::System},
                                     {});
}

void View::ConfirmBirthday(platform::Callback<> agreed) {
  if (dialog_) return;
  // No birthday at all is a valid choice and needs no question. One field without the other is an
  // error and never reaches `agreed`.
  if (birth_month() == 0 && birth_day() == 0) return agreed();
  if (birth_month() == 0 || birth_day() == 0)
    return tell("エラー",
                "「月」「日」両方入力してください。\n\nあとから登録する場合は両方未設定の状態で\n"
                "決定を押してください。");
  auto buttons = Dialog::Button::OkCancel();
  // The first button is OK, and only it carries the action.
  buttons[0].onClick = std::move(agreed);
  dialog_ = Dialog::UI::View::Create({.title = "確認",
                                      .msg = platform::format("誕生日を{0}で登録しますか？\n\n"
                                                              "※一度登録すると変更することは出来ません。",
                                                              birthday()),
                                      .size = Dialog::Size::S,
                                      .buttons = buttons,
                                      .layer = Layer::System},
                                     {});
}

void View::markRefused(int code) {
  using Code = QRVFW::Server::ResCode;
  // Each title gets one colour or the other, so a mark from an earlier refusal goes away by
  // itself.
  auto mark = [](const Label& title, bool refused) { title->setColor(refused ? kRefused : kPlain); };
  mark(title_user_name, code == Code::REGIST_USER_NAME_NG_WORD);
  // First and last name share a title, so either code marks it.
  mark(title_chara_name, code == Code::REGIST_FIRST_NAME_NG_WORD || code == Code::REGIST_LAST_NAME_NG_WORD);
  mark(title_nick_name, code == Code::REGIST_NICK_NAME_NG_WORD);
}

}  // namespace Vexa::Scenes::Tutorial::NameEntry::UI
