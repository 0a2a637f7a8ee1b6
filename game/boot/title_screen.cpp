/*
 * Builds the title's views, starts its music and voice, and leads a tap towards StartLogin.
 * Without an account the tap asks whether to begin or transfer; with a refused one it asks what to
 * do about it; otherwise it goes straight to the terms. Each of these ways to the login passes
 * through OpenTerms, which lets the player by if the current version was accepted before. The menu
 * with cache, news and support and the question before quitting hang on the same two views.
 */
#include "framework/assets/manager.h"
#include "framework/core/settings.h"
#include "framework/scene/manager.h"
#include "framework/sound/voice_player.h"
#include "game/boot/title_scene.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/idol_codes.h"
#include "game/ui/options/support_menu.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/web_view.h"
#include "platform/files/preferences.h"
#include "platform/services/device.h"
#include "platform/values/random.h"

// What the player sees and touches before the login.

namespace Vexa::Scenes::Title {

using Login = QRVFW::Login::Manager;
using Menu = Common::UI::MenuWindow::View;
using QRVFW::Common::Settings;
using Sound = Util::Sound::Player;
using Text = Common::UI::TextWindow::View;
using Voice = QRVFW::CRI::Sound::Voice::Player;

namespace {

// Raising this asks everyone again: a stored 1 is below 2, so OpenTerms shows its window, and
// agreeing stores 2.
constexpr int kTermsVersion = 1;
constexpr const char* kReadTerms = "ReadTermsVersion";

// Takes the name of a setting that holds the address, not the address itself.
void openPage(const char* setting) { platform::DeviceService::get().openAddress(Settings::get(setting)); }

}  // namespace

void Scene::Init() {
  Util::Loader::Manager::SetupDownloadView();
  // Both views share this group, and OnDestroyScene clears them away by its name.
  QRVFW::uGUI::Options options{.group = GroupName};
  title_view_ = QRVFW::uGUI::Manager::Create<Title::View>("Prefabs/UI/Title/ui_main_title", options);
  ui_view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Title/UI/Title", options);
  Sound::PlayBGM(Util::Sound::BGM_ID::bgm_00_0001);
  // The name must match the one in StopStartVoice, which stops the coroutine by it.
  startCoroutine("StartVoice", StartVoice());

  title_view_->onClickTapScreen = {this, [this] {
                                     Sound::PlayOk();
                                     if (Login::Account().empty()) return askFirstRun();
                                     Login::IsAccountRefused() ? askRefusedAccount() : OpenTerms();
                                   }};
  title_view_->onClickBackKey = {this, [this] { askExit(); }};
  ui_view_->onClickTransferMenu = {this, [this] {
                                     Sound::PlayOk();
                                     OpenTransferMenu();
                                   }};
  ui_view_->onClickTitleMenu = {this, [this] {
                                  Sound::PlayOk();
                                  OpenTitleMenu();
                                }};
}

platform::Routine Scene::StartVoice() {
  co_yield platform::Wait{1};
  int idol = platform::Random::range(1, IdolCodes::kCount + 1);
  // Kept in a field and not in a local, so StopStartVoice can remove the sheet if the scene ends
  // while the voice is playing.
  startVoice_cueSheet = "SystemVoice/title02_" + IdolCodes::of(idol) + "_0001";
  Voice::AddCueSheet(startVoice_cueSheet, true);
  // A negative slot means that nothing is playing; the loop is then skipped and the sheet removed
  // at once.
  int slot = Voice::Play(startVoice_cueSheet, 0, -1, true);
  while (slot >= 0 && Voice::IsPlaying(slot)) co_yield platform::Wait{};
  // The exchange empties the field in the same step, so StopStartVoice doesn't remove the sheet a
  // second time.
  Voice::RemoveCueSheet(std::exchange(startVoice_cueSheet, {}));
}

void Scene::StopStartVoice() {
  // The coroutine is stopped first, or it could go on to use a sheet that has been removed. The
  // name is empty if it was stopped during its first wait or had already finished, and then there
  // is nothing to remove.
  stopCoroutine("StartVoice");
  if (!startVoice_cueSheet.empty()) Voice::RemoveCueSheet(std::exchange(startVoice_cueSheet, {}));
}

void Scene::askFirstRun() {
  auto window = Text::Create(
      "引き継ぎ確認",
      "はじめからプレイする方は<size=34>「はじめから」</size>\n引き継ぎデータがある方は<size=34>「引き継ぎ」</size>\n"
      "を選択してください。\n\n"
      "<size=28>※「はじめから」を選択しプレイされた場合、\nデータの引き継ぎは出来ません。</size>",
      {}, Text::BUTTON_TYPE::Type2, false);
  // Closing with the back key chooses nothing: the account is still empty, so the next tap asks
  // again.
  window->SetBackKey(Text::kJustCloses);
  window->SetButton(0, "はじめから", Text::BUTTON_COLOR::Red,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       OpenTerms();
                     }},
                    true);
  window->SetButton(1, "引き継ぎ", Text::BUTTON_COLOR::Blue,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       OpenTransferMenu();
                     }},
                    true);
}

// Without this, every start would end with the same message.
void Scene::askRefusedAccount() {
  auto window =
      Text::Create("アカウント確認",
                   "この端末のアカウントでは\nログインできませんでした。\n\n"
                   "「引き継ぎ」でデータを呼び出すか、\n「はじめから」で新しく始めることができます。\n\n"
                   "<size=28>※今までのアカウント情報は端末に残ります。</size>",
                   {}, Text::BUTTON_TYPE::Type3, false);
  window->SetBackKey(Text::kJustCloses);
  window->SetButton(0, "はじめから", Text::BUTTON_COLOR::Red,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       // Must come before OpenTerms: if the terms were accepted earlier, that call
                       // starts the login at once, and it would still use the refused account.
                       Login::Instance()->LeaveAccount();
                       OpenTerms();
                     }},
                    true);
  window->SetButton(1, "リトライ", Text::BUTTON_COLOR::White,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       // Keeps the account as it is and tries the login with it once more.
                       OpenTerms();
                     }},
                    true);
  window->SetButton(2, "引き継ぎ", Text::BUTTON_COLOR::Blue,
                    {this,
                     [this] {
                       Sound::PlayOk();
                       OpenTransferMenu();
                     }},
                    true);
}

void Scene::OpenTerms() {
  // A device that has never stored an answer reads 0, which is below version 1, so the window
  // opens. A stored 1 goes straight to the login.
  if (platform::Preferences::read(kReadTerms, 0) >= kTermsVersion) return StartLogin();
  // The breaks in this text are a backslash and an n, not real line breaks as in the other
  // windows, because TermsWindow::View::Create passes it through ReplaceLineBreak.
  auto window = TermsWindow::View::Create(
      "利用規約",
      "このゲームをプレイするには\\n「利用規約」に同意していただく\\n必要があります。\\n\\n"
      "「利用規約」をご確認の上\\n「同意する」ボタンを押してください。",
      {this, [] {
         Sound::PlayOk();
         Common::UI::WebView::View::Create("利用規約", Settings::get("terms_page"));
       }});
  // Refusing stores nothing and starts nothing; the player stays at the title, and the next tap
  // leads here again.
  window->SetButtonDelegate(0, {this, [] { Sound::PlayCancel(); }}, true);
  window->SetButtonDelegate(1,
                            {this,
                             [this] {
                               Sound::PlayOk();
                               // Written before the login starts, so a login that fails and ends
                               // in a reboot doesn't bring the terms back.
                               platform::Preferences::write(kReadTerms, kTermsVersion);
                               StartLogin();
                             }},
                            true);
}

void Scene::OpenTitleMenu() {
  // Held in a field because OnDestroyScene disposes of it.
  menu_view_ = Menu::Create("タイトルメニュー");
  menu_view_->SetMenuButton({
      {"キャッシュクリア", "", {this, [this] { askCacheClear(); }}, true},
      {"公式Twitter",
       "",
       {this,
        [] {
          Sound::PlayOk();
          openPage("news_page");
        }}},
      {"サポート",
       "ui_icon_menu_07",
       {this,
        [] {
          Sound::PlayOk();
          MainMenu::OpenSupportMenu();
        }}},
  });
}

void Scene::askCacheClear() {
  Sound::PlayOk();
  auto window = Text::Create("キャッシュクリア",
                             "キャッシュを削除しますか？\n\n<size=28>削除後はコンテンツの再DLが発生します。\n"
                             "削除するとストレージの空き容量が\n増える場合や、ゲーム進行不能等の問題が\n"
                             "解消される場合があります。\n\n"
                             "※キャッシュクリア中は操作不能になります。\nそのまま、お待ちください。</size>",
                             {}, Text::BUTTON_TYPE::Type2, false);
  window->SetButton(0, "キャンセル", Text::BUTTON_COLOR::Red, {this, [] { Sound::PlayCancel(); }}, true);
  window->SetButton(1, "OK", Text::BUTTON_COLOR::Blue,
                    {this,
                     [] {
                       Sound::PlayOk();
                       // Both caches go together, the downloaded assets and the master data. The
                       // latter is requested again after the next login, in GetBaseData_Init.
                       QRVFW::Ab::Manager::RemoveCaches();
                       Login::RemoveBaseDataCaches();
                     }},
                    true);
}

void Scene::askExit() {
  Sound::PlayCancel();
  QRVFW::Scene::Manager::AddScene("Dialog", Dialog::Argument{.msg = "アプリケーションを終了しますか？",
                                                             .size = Dialog::Size::S,
                                                             .closed = {this,
                                                                        [](int button) {
                                                                          // Here 0 is OK, the other way round from the window
                                                                          // in askCacheClear, whose button 0 cancels.
                                                                          if (button == 0)
                                                                            platform::Loop::quit();
                                                                        }},
                                                             .buttons = Dialog::Button::OkCancel()});
}

}  // namespace Vexa::Scenes::Title
