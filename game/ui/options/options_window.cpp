/*
 * Builds the options window and ties its controls to the settings. Create fills four pages, each
 * by its own setup method; from then on a control writes its setting at once, and the show methods
 * carry settings back to the controls, silently so that no listener runs again. The scene decides
 * what is kept: OK saves, cancel loads the saved values back, and both then leave the scene.
 */
#include "game/ui/options/options_window.h"

#include "framework/scene/manager.h"
#include "framework/sound/voice_player.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::UserSettingWindow::UI::View)
KNOWN(Vexa::Scenes::UserSettingWindow::Scene)

namespace Vexa::Scenes::UserSettingWindow {

using Common::UI::CommonButton::ButtonManager;
using Loader = Util::Loader::Manager;
using Settings = Util::UserSetting::Manager;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;
using Voice = QRVFW::CRI::Sound::Voice::Player;

namespace UI {

namespace {

constexpr const char *kReset = "初期設定に\n戻す", *kSampleVoice = "option_voice_volume";
constexpr const char* kSampleText = "サンプルテキストサンプルテキストサンプルテキスト";

// Without telling its listeners.
void choose(const View::Choice& choice, bool on) {
  choice->toggle()->setOnSilently(on);
  choice->SetPressButton(on);
}

}  // namespace

platform::Ref<View> View::Create(platform::Callback<> closed) {
  auto window = CreateBase<View>("オプション", "Prefabs/Scenes/UserSettingWindow/UI/ui_option_window", {});
  View* self = window.get();
  self->SetCloseWindowDelegate(std::move(closed));
  self->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::View::BUTTON_TYPE::Type2);
  self->SetButton(0, "キャンセル", BUTTON_COLOR::Red,
                  {self,
                   [self] {
                     // The callback runs before the window closes and is looked up only at the
                     // click, so Scene can set it after Create.
                     Sound::PlayCancel();
                     self->onClickCancelButton();
                     self->CloseWindow();
                   }},
                  false);
  self->SetButton(1, "OK", BUTTON_COLOR::Blue,
                  {self,
                   [self] {
                     Sound::PlayOk();
                     self->onClickOkButton();
                     self->CloseWindow();
                   }},
                  false);
  // The tabs get their click sound only when the window opens, so choosing the first tab below is
  // silent.
  self->SetOpenWindowDelegate({self, [self] { self->tellTabs(); }});
  self->setupTabs();
  self->setupEnvironment();
  self->setupSound();
  self->setupNotifications();
  self->setupOther();
  // All pages are hidden so far; this runs the first tab's listener, which shows its page.
  self->tabs_[0]->setOn(true);
  self->OpenWindow();
  return window;
}

void View::setupTabs() {
  const std::pair<const char*, Node> pages[] = {{"環境", ui_env_tab_obj},
                                                {"サウンド", ui_sound_tab_obj},
                                                {"通知", ui_notif_tab_obj},
                                                {"その他", ui_other_tab_obj}};
  for (auto& [label, page] : pages) {
    auto tab = QRVFW::uGUI::Manager::Create<platform::Toggle>("Prefabs/UI/Common/ui_btn_tab_horizontal",
                                                              {.root = null_ui_btn_tab});
    tab->node().find("anim_root/btn_tab_off/txt_desc")->component<platform::Text>()->setText(label);
    tab->setGroup(null_ui_btn_tab->component<platform::ToggleGroup>());
    page->setActive(false);
    // A tab switches just its own page; the group turns the tab left behind off, and that one's
    // listener hides its page.
    tab->onValueChanged().add({this, [this, page = page](bool on) {
                                 page->setActive(on);
                                 if (on && page == ui_other_tab_obj) restartSample();
                               }});
    tabs_.push_back(tab);
  }
}

// From now on a touched tab is heard.
void View::tellTabs() {
  for (auto& tab : tabs_)
    tab->onValueChanged().add({this, [](bool on) {
                                 if (on) Sound::Play(SE::SE_00_0001);
                               }});
}

View::Check View::addCheck(const Node& root, const std::string& label,
                           Util::UserSetting::Setting<bool>& setting, bool twoLines) {
  auto check = ButtonManager::CreateButton(ButtonManager::Type::CheckBox, label, root, {}, twoLines);
  // Set before SetAct, and silently: filling in the stored value must neither click nor write.
  check->toggle()->setOnSilently(setting);
  // Keeps a reference to the setting, which must therefore outlast the button; the callers pass
  // static ones.
  check->SetAct(platform::Callback<bool>(this, [&setting](bool on) {
    Sound::Play(SE::SE_00_0001);
    setting = on;
  }));
  return check;
}

// Adds only the button and its click sound. The caller's `reset` puts the defaults into the
// settings and then refreshes the controls of its page.
void View::addReset(const Node& root, platform::Callback<> reset) {
  ButtonManager::CreateButton(ButtonManager::Type::WhiteM, kReset, root,
                              {this,
                               [reset] {
                                 Sound::Play(SE::SE_00_0001);
                                 reset();
                               }},
                              true);
}

// ---------------------------------------------------------------- environment

void View::setupEnvironment() {
  auto setup = [this](const Choice& on, const Choice& off, Util::UserSetting::Setting<bool>& setting) {
    on->SetOneLineLabel("ON");
    off->SetOneLineLabel("OFF");
    // One listener is enough for the pair: ON hears true when chosen and false when OFF takes
    // over.
    on->SetAct(platform::Callback<bool>(this, [&setting](bool chosen) {
      Sound::Play(SE::SE_00_0001);
      setting = chosen;
    }));
  };
  setup(ui_env_perform_btn_on, ui_env_perform_btn_off, Settings::EnvPerformance);
  setup(ui_env_bg_btn_on, ui_env_bg_btn_off, Settings::EnvBackground);
  showEnvironment();
  addReset(null_ui_env_default_btn, {this, [this] {
                                       Settings::SetDefaultEnvironment();
                                       showEnvironment();
                                     }});
}

void View::showEnvironment() {
  choose(ui_env_perform_btn_on, Settings::EnvPerformance);
  choose(ui_env_perform_btn_off, !Settings::EnvPerformance);
  choose(ui_env_bg_btn_on, Settings::EnvBackground);
  choose(ui_env_bg_btn_off, !Settings::EnvBackground);
}

// ---------------------------------------------------------------- sound

void View::setupSound() {
  // Volume holds references and so can't be assigned; the swap below brings the filled list in
  // without assigning elements.
  std::vector<Volume> volumes{
      {Settings::VolumeBGM, Settings::MuteBGM, ui_sound_bgm_btn, ui_sound_bgm_btn_icon,
       ui_sound_bgm_btn_icon_mute, ui_sound_bgm_vol, ui_sound_bgm_txt, nullptr},
      {Settings::VolumeSE, Settings::MuteSE, ui_sound_se_btn, ui_sound_se_btn_icon, ui_sound_se_btn_icon_mute,
       ui_sound_se_vol, ui_sound_se_txt, &View::playSampleSE},
      {Settings::VolumeVoice, Settings::MuteVoice, ui_sound_vo_btn, ui_sound_vo_btn_icon,
       ui_sound_vo_btn_icon_mute, ui_sound_vo_vol, ui_sound_vo_txt, &View::playSampleVoice}};
  volumes_.swap(volumes);
  for (const Volume& volume : volumes_) {
    showVolume(volume);
    showMute(volume);
    // Both listeners keep the address of an element, so volumes_ must not grow or be replaced
    // after this.
    volume.slider->onValueChanged().add({this, [this, &volume](float value) { slide(volume, value); }});
    volume.mute->onValueChanged().add({this, [this, &volume](bool on) { mute(volume, on); }});
  }
  ui_sound_env_vo_clear_btn =
      addCheck(null_ui_sound_env_vo_clear_btn, "起動時に\n自動削除", Settings::AutoVoiceClear, true);
  addReset(null_ui_sound_default_btn,
           {this, [this] {
              Settings::SetDefaultVolume();
              // Sliders, mute buttons and the check box are all refreshed silently, so a reset
              // gives one click and no samples.
              std::ranges::for_each(volumes_, showVolume);
              std::ranges::for_each(volumes_, showMute);
              Settings::SetDefaultSoundEnv();
              ui_sound_env_vo_clear_btn->toggle()->setOnSilently(Settings::AutoVoiceClear);
            }});
}

void View::showVolume(const Volume& volume) {
  auto& slider = *volume.slider;
  // A muted volume shows 0 but keeps its part: on a slider from 0 to 100, a part of 0.5 stands at
  // 0 while muted and goes back to 50 afterwards.
  slider.setValueSilently(volume.muted ? 0 : slider.min() + (slider.max() - slider.min()) * volume.part);
  volume.percent->setText(std::to_string(static_cast<int>(slider.value())) + "%");
}

void View::showMute(const Volume& volume) {
  volume.mute->setOnSilently(volume.muted);
  volume.icon->setActive(!volume.muted);
  volume.muteIcon->setActive(volume.muted);
}

// Reached by a touch on the button and, through setOn, from slide; either way it writes the
// setting and redraws both button and slider.
void View::mute(const Volume& volume, bool muted) {
  Sound::Play(SE::SE_00_0001);
  volume.muted = muted;
  showMute(volume);
  showVolume(volume);
  if (volume.playSample) (this->*volume.playSample)();
}

// Down to 0 mutes, and up again ends that.
void View::slide(const Volume& volume, float value) {
  // Anything below 1 counts as silent, since the text would read 0% there.
  bool silent = value < 1;
  // While muted, a movement that stays below 1 isn't stored, so the part from before the mute
  // survives. Pulling a muted slider up to 30 of 100 stores 0.3 and then ends the mute.
  if (!volume.muted || !silent) volume.part = volume.slider->normalizedValue();
  // setOn runs the mute button's listener, and mute() does the drawing and the sample, so nothing
  // is left to do here.
  if (volume.muted != silent) return volume.mute->setOn(silent);
  showVolume(volume);
  if (volume.playSample) (this->*volume.playSample)();
}

void View::playSampleSE() {
  // A drag comes here at every step; a sample that still plays isn't started again.
  if (play_se_id == -1 || !Sound::IsPlay(play_se_id)) play_se_id = Sound::Play(SE::SE_00_0002);
}

void View::playSampleVoice() {
  if (play_vo_wait || (play_vo_id != -1 && Voice::IsPlaying(play_vo_id))) return;
  std::string sheet = kSampleVoice;
  // Without data under this name there is nothing to fetch; leaving before the flag is set lets
  // the next touch try again.
  if (!QRVFW::Ab::Manager::GetData(sheet + ".acb")) return;
  // Flag and name are set before the request, so that a callback that comes at once clears them
  // and isn't overwritten.
  play_vo_wait = true;
  dl_play_vo_name = kSampleVoice;
  auto ended = [this] {
    dl_play_vo_name.clear();
    play_vo_wait = false;
  };
  Loader::DownloadSound(kSampleVoice,
                        {this,
                         [this, ended] {
                           // Clears the download's name first, so destroy no longer cancels it;
                           // from here on play_vo_name tells destroy what to remove.
                           ended();
                           Voice::AddCueSheet(kSampleVoice);
                           play_vo_id = Voice::Play(kSampleVoice, 0);
                           play_vo_name = kSampleVoice;
                         }},
                        {this, ended});
}

void View::destroy() {
  // A download still running is cancelled in both its files; a cue sheet that was already added is
  // removed.
  if (!dl_play_vo_name.empty())
    for (const char* part : {".acb", ".awb"}) Loader::CancelDownload(dl_play_vo_name + part);
  if (!play_vo_name.empty()) Voice::RemoveCueSheet(play_vo_name);
}

// ---------------------------------------------------------------- notifications

void View::setupNotifications() {
  // Both boxes go under the first root; at(0) throws if the list is empty.
  ui_notif_btn_ap = addCheck(null_ui_notif_btn.at(0), "AP全回復", Settings::LocalNotifAP, false);
  ui_notif_btn_sp = addCheck(null_ui_notif_btn.at(0), "SP全回復", Settings::LocalNotifSP, false);
  addReset(null_ui_notif_default_btn, {this, [this] {
                                         Settings::SetDefaultNotif();
                                         ui_notif_btn_ap->toggle()->setOnSilently(Settings::LocalNotifAP);
                                         ui_notif_btn_sp->toggle()->setOnSilently(Settings::LocalNotifSP);
                                       }});
}

// ---------------------------------------------------------------- the speed of texts

void View::setupOther() {
  static constexpr const char* kSpeeds[] = {"遅い", "標準", "速い", "一括"};
  for (int i = 0; i < 4; ++i) {
    auto& choice = ui_other_text_spd_btn[i];
    choice->SetOneLineLabel(kSpeeds[i]);
    choice->SetAct(platform::Callback<bool>(this, [this, i](bool on) {
      // The choice that is left reports false; without this line it would store its own speed over
      // the new one.
      if (!on) return;
      Sound::Play(SE::SE_00_0001);
      // The choices count from 0, the stored speeds from 1: the third, i = 2, is stored as 3.
      Settings::OtherTextSpeed = static_cast<Settings::TextSpeedType>(i + 1);
      // Also sets the sample's speed, so it comes before the restart.
      showTextSpeed();
      restartSample();
    }));
  }
  showTextSpeed();
  addReset(null_ui_other_default_btn, {this, [this] {
                                         Settings::SetDefaultOther();
                                         showTextSpeed();
                                       }});
}

void View::showTextSpeed() {
  for (int i = 0; i < 4; ++i)
    choose(ui_other_text_spd_btn[i], Settings::OtherTextSpeed == static_cast<Settings::TextSpeedType>(i + 1));
  ui_other_text_anim->speed = Settings::GetTextAnimSpeed();
}

void View::restartSample() {
  ui_other_text_anim->SetText(kSampleText);
  ui_other_text_anim->Start();
}

}  // namespace UI

void Scene::Option_Init() {
  if (_view) return;
  _view = UI::View::Create({});
  auto leave = [](void (*act)()) {
    act();
    QRVFW::Scene::Manager::BackSceneResultNothing();
  };
  _view->onClickOkButton = {this, [leave] { leave(Settings::Save); }};
  // The controls have already changed the live settings, so cancel has to load the stored ones.
  _view->onClickCancelButton = {this, [leave] { leave(Settings::Load); }};
}

void Scene::OnDestroyScene() {
  if (_view) _view->Dispose();
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Loader::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::UserSettingWindow
