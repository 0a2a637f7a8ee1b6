#pragma once

#include <functional>
#include <string>

#include "game/api/play/story.h"
#include "game/data/handover.h"
#include "platform/core/component.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Common::UI {
class FadeCanvas;
namespace BaseWindow {
class ContentViewBase;
}
}  // namespace Vexa::Common::UI
namespace Vexa::Scenes::Training::Common {
class CommonMenu;
}
namespace QRVFW::HttpRequest::Vexa {
struct CalendarEvent;
}

namespace Vexa::Scenes::Drama {

class ScriptEngine;
namespace UI::DayPanel {
class View;
}
namespace UI::TextLog {
class View;
}

// The player of a story: turns taps, the automatic mode and the skip mode into steps of the engine beside it,
// tells the server how the day ended, and shows what came of it. A host makes it from
// "Prefabs/Scenes/Drama/DramaScene", hides it, and then:
//
//   player->SetSceneEndCallback({this, [this] { ... player->SetEnd(); }});
//   player->AwakeStoryScene();
//   player->SetLoadAsset(script);
class ScriptController final : public platform::Component {
 public:
  FIELDS(FadeMaskFull, waitingSign)
  OPERATIONS(PressDispOff)

  enum ResultInDramaState : std::int32_t {
    RESULT_IN_DRAMA_HTTP_START,
    RESULT_IN_DRAMA_HTTP_WAIT,
    RESULT_IN_DRAMA_VIEW1_START,  // what the idols gained
    RESULT_IN_DRAMA_VIEW1_WAIT,
    RESULT_IN_DRAMA_VIEW2_START,  // the host's rewards
    RESULT_IN_DRAMA_VIEW2_WAIT,
    RESULT_IN_DRAMA_LESSON_CHECK,  // whether the script goes on
    RESULT_IN_DRAMA_NEXT_SCENE,
    RESULT_IN_DRAMA_NEXT_WAIT,
    RESULT_IN_DRAMA_MINIGAME_SKIP,
  };

  // ---- what the host sets

  int mg_id = 0;  // the day's mini-game; 0: none
  CallbackAdvType advCbType = CallbackAdvType::None;
  bool isStoryMode = false;  // from the story album: the server isn't told anything
  platform::Shared<::HttpRequest::Story::SvStoryMainBlockSelect> storyBlockSelect;
  // The windows of the menu that tell of the chapter. Without one its entry does nothing.
  using OpenWindow =
      std::function<platform::Ref<Common::UI::BaseWindow::ContentViewBase>(platform::Callback<> closed)>;
  OpenWindow openChapterInfo = [](auto) { return nullptr; }, openIdolInfo = openChapterInfo;

  void EnableMenuBtn(bool enable);
  void SetSceneEndCallback(platform::Callback<> ended) { m_SceneEndCallbackFunc = std::move(ended); }
  void SetResultDramaCallback(platform::Callback<> rewards) {
    m_ResultDramaCallbackFunc = std::move(rewards);
  }
  void SetEventData(std::shared_ptr<QRVFW::HttpRequest::Vexa::CalendarEvent> event);
  void SetDateView(const ::HttpRequest::Adv::SvAdvCalendar& calendar,
                   const platform::Shared<::HttpRequest::Adv::ChapterEventStartResponse>& evtStart,
                   const platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock>& block);
  void SetSwitchParam(const ::HttpRequest::Records<::HttpRequest::Util::SvKV_StrStr>& params);
  void SetSwitchParam(const std::string& key, const std::string& value);
  void AwakeStoryScene();
  // The script's text, or one that the game brings along.
  void SetLoadAsset(const std::string& script);
  void LoadScript(const std::string& name);
  void LoadScriptPreset(std::string name) { preset_script_name = std::move(name); }

  // ---- what the host calls back

  void SetNextResultMode() { ++resultInDramaMode; }  // its rewards have been shown
  void SetEnd();                                     // from its end callback

  // ---- what the player's parts call

  void TapTextArea();
  void PressAutoMode(bool on);
  void PressSkipMode(bool on);
  void ResetPlayMode();
  void PressMenuButton(bool open);
  void PressDispOff();
  void PressOpenTextLogList();
  void PressCloseTextLogList();
  void SkipEnd();  // to the next block, or to the end
  // Ends the day at the server, once, and goes on with `next`.
  void EventResultHttp(platform::Callback<> next = {});
  void ResultDrama() { m_ResultDramaCallbackFunc(); }

  bool isAutoMode() const { return m_bAutoPlay; }
  bool isSkipMode() const { return m_bAutoSkip; }
  // The player looks at the picture alone. The story waits.
  bool isTextHidden() const { return m_bDispOff; }
  bool isStoryArchiveMode() const { return storyBlockSelect != nullptr; }

  // ---- what the engine makes for it

  platform::Ref<platform::Node> MenuBtn;  // with a CommonMenuBtn
  platform::Ref<Training::Common::CommonMenu> textLogMenu;
  platform::Ref<platform::Toggle> skipToggle, autoToggle;
  platform::Ref<UI::DayPanel::View> dayPanelView;
  platform::Callback<> m_SceneEndCallbackFunc;  // a mini-game replaces it
  int resultInDramaMode = RESULT_IN_DRAMA_HTTP_START;

  void awake() override;
  void update() override;
  void lateUpdate() override;
  void destroy() override;

 private:
  using End = platform::Shared<::HttpRequest::Adv::ChapterEventEndResponse>;

  void countAutoTimer();
  void setModes(bool autoPlay, bool skip);
  void showMenuBtn(bool show);
  void SaveSkipLogData() const;
  platform::Routine loadResource(std::string name);

  // The opening and the closing.
  void SetBeginAnimWait();
  void SetBeginAnim();
  void showSign(float alpha);
  void CallStartScene();
  void SetSceneEnd(platform::Callback<> done);
  void SetSceneEndinDrama();

  // The day's end and its result.
  void sendEventEnd(platform::Callback<> next);
  void sendChapterEnd(platform::Callback<> next);
  void finishEventEnd(const platform::Callback<>& next);
  void leaveAfterFailure(int code, const std::string& message);
  void EventResultProc();
  void goOnOrEnd();
  void leaveStory();

  platform::Ref<ScriptEngine> m_ScriptEngine;
  platform::Ref<Common::UI::FadeCanvas> FadeMaskFull;
  platform::Ref<platform::Node> waitingSign;  // on the white, until the story has been loaded
  platform::Ref<UI::TextLog::View> textLogView;
  platform::Callback<> m_ResultDramaCallbackFunc;
  End resEnd;
  std::string preset_script_name;

  bool m_isDecide = false;  // nothing can be tapped
  bool m_bEnableMenuBtn = false;
  bool m_bTapSkip = false;  // the next block is wanted
  bool isNowResultProc = false, isConnectServerNow = false, isAlreadyConnected = false;
  bool m_bAutoPlay = false, m_bAutoSkip = false;
  bool m_bDispOff = false;
  bool start_wait = false;  // for what the script needs
  float auto_timer = 2;
};

}  // namespace Vexa::Scenes::Drama
