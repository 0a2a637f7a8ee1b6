#pragma once

#include "game/ui/window/base_window.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/ui/controls/input_field.h"

namespace Vexa::Scenes::Tutorial::NameEntry::UI {

// Where the player types their names, or their birthday. Its opener sets the buttons:
//
//   auto window = View::CreateBirthProf({});
//   window->birth_month(0), window->birth_day(0), window->CheckInputField();
//   window->SetButton(0, "キャンセル", ..., true), window->SetButton(1, "登録", ..., false);
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, input_first_name, input_last_name, input_nick_name, input_user_name,
               input_birth_month, input_birth_day, title_user_name, title_chara_name, title_nick_name,
               title_born_date, info_born_date)

  // Both stand on the pass that a new producer gets; `closed` is called once the window has gone.
  static platform::Ref<View> CreateName(platform::Callback<> closed);
  static platform::Ref<View> CreateBirth(platform::Callback<> closed);
  // For the profile: a window like any other, with two buttons. The second waits for a whole date.
  static platform::Ref<View> CreateBirthProf(platform::Callback<> closed);

  // What is set is also what an emptied field goes back to.
  std::string first_name() const { return input_first_name->text(); }
  std::string last_name() const { return input_last_name->text(); }
  std::string nick_name() const { return input_nick_name->text(); }
  std::string user_name() const { return input_user_name->text(); }
  void first_name(const std::string& name) { setName(input_first_name, default_first_name, name); }
  void last_name(const std::string& name) { setName(input_last_name, default_last_name, name); }
  void nick_name(const std::string& name) { setName(input_nick_name, default_nick_name, name); }
  void user_name(const std::string& name) { setName(input_user_name, default_user_name, name); }

  // 0: not given.
  int birth_month() const;
  int birth_day() const;
  void birth_month(int month);
  void birth_day(int day);

  // Mends what can't stand, after every edit, and says so.
  void CheckInputField();
  // The birthday stays for good, so the player is asked once more; `agreed` is called when they say yes, or
  // when both fields are empty.
  void ConfirmBirthday(platform::Callback<> agreed);
  // Marks the name that the server has refused with this code, and no other.
  void markRefused(int code);

 private:
  using Input = platform::Ref<platform::InputField>;
  using Label = platform::Ref<platform::Text>;
  void Setup(platform::Callback<> closed);
  void setName(const Input& input, std::string& fallback, const std::string& name);
  void checkNames();
  void checkBirthday();
  std::string birthday() const;  // as far as it is typed
  void tell(const char* title, const std::string& what);

  Input input_first_name, input_last_name, input_nick_name, input_user_name, input_birth_month,
      input_birth_day;
  Label title_user_name, title_chara_name, title_nick_name, title_born_date, info_born_date;
  std::string default_first_name, default_last_name, default_nick_name, default_user_name;
  platform::Ref<Dialog::UI::View> dialog_;  // one at a time
  bool _entry_name = false, _entry_birth = false, _entry_birth_prof = false;
};

}  // namespace Vexa::Scenes::Tutorial::NameEntry::UI
