#pragma once

#include <map>

#include "framework/core/mode.h"
#include "framework/scene/base.h"
#include "game/data/ends_with_start.h"
#include "game/home/home_view.h"
#include "game/home/hooks.h"
#include "game/ui/window/web_view.h"

namespace Vexa::Scenes::Home {

// The hub of the game, to which nearly every screen returns. It asks the server what there is for the player
// today, shows the login bonus, then the home screen with its windows one after the other; and the idol on
// the favourite photo speaks when she is touched, or when nothing happens for a while.
class Scene final : public QRVFW::Scene::Base {
 public:
  STATES(State, None, Wait, LoginBonus, Home)
  static constexpr const char* GroupName = "HomeTop";
  using Response = ::HttpRequest::Home::HomeResponse;
  using Jump = platform::Shared<::HttpRequest::Util::SvJumpAction>;
  using Closed = platform::Callback<>;

  // The last reply for this screen; none before the first one. Others read it as well.
  static inline platform::Shared<Response> LocalHomeResponse;
  // The page of the day has been shown since the start.
  static inline bool is_dailyinfo_view_session = false;
  static inline std::string greeted_;  // the last greeting that was said
  static inline const EndsWithStart kEnds{LocalHomeResponse, is_dailyinfo_view_session, greeted_};

  void OnInitScene() override;
  void OnStartScene() override;
  void OnStartControl() override { isFinishedFade = enableBack = true; }
  void OnStopControl() override;
  void Update() override;
  void OnDestroyScene() override;
  void OnBackScene() override {}

  void Wait_Proc();
  void LoginBonus_Init();
  void Home_Init();
  void Home_Proc();

  // ---- where the server lets banners and notices lead, jump.cpp

  static void JumpAction(const Jump& jump);
  static bool BannerVisibleCheck(const Jump& jump);
  static std::string TargetScene(const Jump& jump);  // empty when it leads elsewhere
  static void OpenYelkWidget();
  static void OpenYelkOffer();

  // ---- the windows of a visit, popups.cpp. Each calls `closed` at once when it has nothing to show.

  void OpenLoginBonusList(Closed closed) { OpenLoginBonus(0, std::move(closed)); }
  void OpenLoginBonus(int num, Closed closed);
  void OpenKelvoReward(Closed closed);
  void OpenMiniGameRestart(Closed closed);
  void OpenPictureWebViewList(Closed closed) { OpenPictureWbView(0, std::move(closed)); }
  void OpenPictureWbView(int num, Closed closed);
  void OpenDailyInfoView(Closed closed, bool force);
  void OpenEventStory(Closed closed);

 private:
  using Message = ::HttpRequest::Home::SvHomeMessage;
  static const std::map<std::string, void (*)()> funcList;  // local actions by their names

  template <class Take>
  void requestHome(Take take);
  void enter();
  void askAgain();
  static void showStatus();
  void bindButtons(const CardData::Ref& card);
  void train();
  void openPresents();
  void openCard(const CardData::Ref& card);
  static void askExit();
  void startGuide();
  static void finishTutorial();
  bool leaves() const;
  void openPopups();
  // A preference: a new player's first free visit is still to come.
  static constexpr const char* kNewsWaits = "HomeNewsWaits";
  // Another: they want to take photos first.
  static constexpr const char* kShootWaits = "HomeShootWaits";
  void tapPicture(int num, const Closed& closed);

  // ---- the idol speaks, idle_talk.cpp
  void talk();
  std::shared_ptr<Message> nextComment();
  void startVoice(const std::string& cueSheet);
  void endVoice();
  void stopVoice();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  platform::Ref<Common::UI::WebView::View> info_view, pict_view, pict_info_view;
  int start_ = 0;  // the number of the game's start
  bool isStarted = false, isFinishedRequest = false, isFinishedFade = false;

  bool _is_photo_tap = false, _comment_first = true;
  int _comment_sp_count = 0;
  static constexpr const char* kNextLine = "HomeNextLine";  // a preference
  float _comment_timer = 2, _comment_sp_timer = COMMENT_SP_TIME_SPAN;
  static constexpr float COMMENT_SP_TIME_SPAN = 60;

  bool _is_voice_play = false;  // being fetched, or playing
  int _voice_id = -1;           // the slot on which it plays
  std::string _voice_name, _photo_view_voice;
};

}  // namespace Vexa::Scenes::Home
