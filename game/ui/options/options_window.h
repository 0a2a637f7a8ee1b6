/*
 * Declares the options window and the scene that owns it. The view's setup methods run once while
 * it is created; its show methods copy settings to controls and may run again at any later time.
 * The sample sounds carry state from one touch to the next, and destroy uses it to end what is
 * still open.
 */
#pragma once

#include "framework/scene/page.h"
#include "game/common/settings.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/parts/text_area_anim.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/slider.h"

namespace Vexa::Scenes::UserSettingWindow {

namespace UI {

// The settings on four pages. Each takes effect as soon as it is touched.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  using Node = platform::Ref<platform::Node>;
  using Toggle = platform::Ref<platform::Toggle>;
  using Slider = platform::Ref<platform::Slider>;
  using Text = platform::Ref<platform::Text>;
  using Choice = platform::Ref<Common::UI::CommonButton::CollapseButtonView>;
  using Check = platform::Ref<Common::UI::CommonButton::ButtonView>;

  FIELDS_AFTER(ContentViewBase, null_ui_btn_tab, ui_env_tab_obj, ui_env_perform_btn_on,
               ui_env_perform_btn_off, ui_env_bg_btn_on, ui_env_bg_btn_off, null_ui_env_default_btn,
               ui_sound_tab_obj, ui_sound_bgm_btn, ui_sound_se_btn, ui_sound_vo_btn, ui_sound_bgm_btn_icon,
               ui_sound_se_btn_icon, ui_sound_vo_btn_icon, ui_sound_bgm_btn_icon_mute,
               ui_sound_se_btn_icon_mute, ui_sound_vo_btn_icon_mute, ui_sound_bgm_vol, ui_sound_se_vol,
               ui_sound_vo_vol, ui_sound_bgm_txt, ui_sound_se_txt, ui_sound_vo_txt,
               null_ui_sound_env_vo_clear_btn, null_ui_sound_default_btn, ui_notif_tab_obj, null_ui_notif_btn,
               null_ui_notif_default_btn, ui_other_tab_obj, ui_other_text_spd_btn, ui_other_text_anim,
               null_ui_other_default_btn)

  static platform::Ref<View> Create(platform::Callback<> closed);
  platform::Callback<> onClickOkButton, onClickCancelButton;

  void destroy() override;

 private:
  // One of the three volumes with what shows it.
  struct Volume {
    // Refers to the setting itself, so a write reaches it though the methods take a const Volume.
    // Runs from 0 to 1 over the slider's range and is kept while muted.
    Util::UserSetting::Setting<float>& part;
    Util::UserSetting::Setting<bool>& muted;
    Toggle mute;
    // One of the two is shown at a time: icon while the volume is heard, muteIcon while it is
    // muted.
    Node icon, muteIcon;
    Slider slider;
    Text percent;
    // Null for the music, which gets no sample.
    void (View::*playSample)();
  };

  void setupTabs();
  void setupEnvironment();
  void setupSound();
  void setupNotifications();
  void setupOther();
  // Gives the button back, so that a page's reset can refresh it.
  Check addCheck(const Node& root, const std::string& label, Util::UserSetting::Setting<bool>& setting,
                 bool twoLines);
  void addReset(const Node& root, platform::Callback<> reset);
  void tellTabs();

  void showEnvironment();
  // Static, as a Volume holds all that is needed; a reset can thus run it over the whole list.
  static void showVolume(const Volume& volume);
  static void showMute(const Volume& volume);
  void mute(const Volume& volume, bool muted);
  void slide(const Volume& volume, float value);
  void playSampleSE();
  void playSampleVoice();
  void showTextSpeed();
  void restartSample();

  Node null_ui_btn_tab, ui_env_tab_obj, null_ui_env_default_btn, ui_sound_tab_obj, ui_sound_bgm_btn_icon,
      ui_sound_se_btn_icon, ui_sound_vo_btn_icon, ui_sound_bgm_btn_icon_mute, ui_sound_se_btn_icon_mute,
      ui_sound_vo_btn_icon_mute, null_ui_sound_env_vo_clear_btn, null_ui_sound_default_btn, ui_notif_tab_obj,
      null_ui_notif_default_btn, ui_other_tab_obj, null_ui_other_default_btn;
  std::vector<Node> null_ui_notif_btn;
  Choice ui_env_perform_btn_on, ui_env_perform_btn_off, ui_env_bg_btn_on, ui_env_bg_btn_off;
  std::array<Choice, 4> ui_other_text_spd_btn;
  Toggle ui_sound_bgm_btn, ui_sound_se_btn, ui_sound_vo_btn;
  Slider ui_sound_bgm_vol, ui_sound_se_vol, ui_sound_vo_vol;
  Text ui_sound_bgm_txt, ui_sound_se_txt, ui_sound_vo_txt;
  platform::Ref<Drama::TextAreaAnim> ui_other_text_anim;

  // Made by the setup methods and empty until then.
  Check ui_sound_env_vo_clear_btn, ui_notif_btn_ap, ui_notif_btn_sp;
  std::vector<Toggle> tabs_;
  std::vector<Volume> volumes_;
  // -1 until a first sample has been started.
  int play_se_id = -1, play_vo_id = -1;
  // dl_play_vo_name is filled only while a download runs, play_vo_name from the moment the cue
  // sheet is in use.
  std::string play_vo_name, dl_play_vo_name;
  // True from the request until it succeeds or fails, so touches in between start no second
  // download.
  bool play_vo_wait = false;
};

}  // namespace UI

// Lays the options over the current screen. OK keeps what was changed, cancel takes it back.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Option)
  static constexpr const char* GroupName = "UserSetting";
  void OnStartScene() override { mode_.set(State::Option); }
  void OnDestroyScene() override;
  // Does nothing while a view exists, so one scene has one window.
  void Option_Init();

 private:
  QRVFW::Scene::PageMode<State> mode_{*this};
  // Empty until Option_Init; disposed of with the scene.
  platform::Ref<UI::View> _view;
};

}  // namespace Vexa::Scenes::UserSettingWindow
