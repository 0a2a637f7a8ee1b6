#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/api/play/event_start.h"
#include "game/story/engine/model_budget.h"
#include "game/story/script/script_parser.h"
#include "game/story/windows/route_select.h"
#include "game/story/windows/text_log_data.h"
#include "platform/animation/animator.h"
#include "platform/core/node.h"
#include "platform/render/texture.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"
#include "platform/values/ordered_map.h"

class ADVFadeMask;
class FlipImageManager;
class VexaDehoBgManager;
class VexaDepthOfField;
namespace QRVFW::HttpRequest::Vexa {
struct CalendarEvent;
}
namespace Vexa::Common::UI {
class SpriteManager;
}

namespace Vexa::Scenes::Drama {

class CharaModelBase;
class ChoiceFrame;
class ChoiceFrame2;
class ChoiceResult;
class LessonFrame;
class ScriptController;
class TextAreaAnim;

// Plays a story script on its stage, one block at a time. The controller beside it decides when the next
// block comes; the engine keeps the current one alive and tells whether anything in it still moves.
//
// A command is a row of the table in commands.cpp and a function below, by family in a source file of its
// own: character_commands.cpp, stage_commands.cpp, effect_commands.cpp, text_commands.cpp, flow_commands.cpp
// and sound_commands.cpp. What the commands name is loaded in preload.cpp, windows and menu are made in
// setup.cpp and menu.cpp.
class ScriptEngine final : public platform::Component {
 public:
  FIELDS(fadeMask, singleColorBG, memoirFrame, textChoiceFrame, cardChoiceFrame, cardChoiceResult,
         nullTextFrame, nullDayPanel, nullMenu, nullEventFrame, sprManager, charaModelPrefab)
  static constexpr const char* GroupName = "Event";
  enum class SELECT_EVENT_TYPE : std::int32_t { NONE, LESSON, TEXT_CHOICE };

  // ---- before the story, in this order

  void SetAwake();
  void Init();
  void SetScript(const std::string& script, SCRIPTDATATYPE type);  // and begins to load what it names
  bool IsPreLoadFinshed() const { return isLoadedAb && isLoadedL2d && hasScript_; }
  void PreStartScene();  // puts the stage of the first block in place
  void StartScene();

  // ---- block by block

  bool SetNextScene();  // false when there is none left
  void SkipScene();     // ends all that still runs in this one
  void SkipText();
  void SkipAnim();
  void SkipSound();
  void StopScriptAutoSkip() { waitLeft_.reset(); }
  void ForceEndEngine();
  void EndScene();  // nobody speaks any more
  void Dispose();
  // Puts this line in the place of the first block, loads what it names, and runs it. Lines that come
  // meanwhile wait for their turn.
  void SetSceneScriptDebug(ScriptLine line);

  // ---- how it stands

  bool IsStarted() const { return start_scene; }
  bool IsTextActive() const;
  bool IsAnimActive() const;
  bool IsFadeActive() const;
  bool IsVoiceActive() const;
  bool IsSceneAllEnd() const { return scene_num >= script_.scene_max(); }
  bool isTapSkipEnable() const { return m_bTapSkipEnable; }
  bool IsChoiceEnable() const { return m_bChoiceEnable; }
  bool isScriptAutoSkip() const { return waitLeft_.has_value(); }
  int SceneNum() const { return scene_num; }
  int SceneNumMax() const { return script_.scene_max(); }

  // ---- the day

  const std::shared_ptr<QRVFW::HttpRequest::Vexa::CalendarEvent>& NowEventData() const { return event_data; }
  void NowEventData(std::shared_ptr<QRVFW::HttpRequest::Vexa::CalendarEvent> event) {
    event_data = std::move(event);
  }
  // What a `switch` of the script asks for.
  void SetSwitchParam(const std::string& key, const std::string& value) { SwitchParamList[key] = value; }
  // True in the frame in which the player has decided something.
  bool WaitChoiceInput(SELECT_EVENT_TYPE& kind);

  // ---- the windows

  void DispTextArea(bool shown);  // hides them, and brings back what was open
  void SetPlayModeIcon(const std::string& icon);

  platform::Ref<ChoiceFrame2> textChoiceFrame;
  platform::Ref<LessonFrame> lessonFrame;
  // The candidates of the lesson whose idol has been chosen.
  ::HttpRequest::Records<::HttpRequest::Adv::SvAdvLessonCharaSelect> lessonCharaSelect;
  std::vector<TextLogData> textLogDataList;

  void awake() override;
  void update() override;
  void destroy() override { Dispose(); }

 private:
  template <class T>
  using Ref = platform::Ref<T>;
  using Node = platform::Node;
  using Vec3 = platform::Vec3;

  // ---- commands

  struct Command;
  static const Command kCommands[];
  static const Command* commandOf(const ScriptLine& line);
  static bool isPreset(const Command& command, const ScriptLine& line);
  void run(const Command& command, const ScriptLine& line);
  void SetScene(int number);
  platform::Routine runTriedLines();

  void chara(const ScriptLine& line);
  void face(const ScriptLine& line);
  void emotion(const ScriptLine& line);
  void breath(const ScriptLine& line);

  void bg(const ScriptLine& line);
  void colorbg(const ScriptLine& line);
  void camera(const ScriptLine& line);
  void dof(const ScriptLine& line);
  void colorfilter(const ScriptLine& line);
  void move(const ScriptLine& line);
  void fade(const ScriptLine& line);
  void wave(const ScriptLine& line);
  void image(const ScriptLine& line);
  void frame(const ScriptLine& line);
  void movie(const ScriptLine& line);
  void effect(const ScriptLine& line);

  void text(const ScriptLine& line);
  void windowtext(const ScriptLine& line);
  void voice(const ScriptLine& line);
  void lipsync(const ScriptLine& line);

  void wait(const ScriptLine& line);
  void choicetext(const ScriptLine& line);
  void lesson(const ScriptLine& line);
  void switchto(const ScriptLine& line);
  void jump(const ScriptLine& line);
  void minigame(const ScriptLine& line);

  void bgm(const ScriptLine& line);
  void se(const ScriptLine& line);
  void nothing(const ScriptLine&) {}

  // ---- characters

  Ref<CharaModelBase> GetCharaModelBase(const std::string& model) const;
  Ref<CharaModelBase> GetCharaModelBaseIdolId(const std::string& idol) const;  // the one who is shown
  struct Stand {
    Vec3 place{0};
    float scale = 1;
    bool accessory = true;  // what she wears on hair and face
  };
  void SetCharaModel(const std::string& model, const Stand& stand);
  enum class Change { Cut, Fade, Pose };  // how one idol gives way to another
  void SetDispChara(const std::string& model, bool shown, Change change, bool waits = false,
                    float seconds = 0);
  void SetBreathEffect(const std::string& idol);
  void turnTo(const std::string& speaker);

  // ---- the stage

  // Unless a lesson covers it.
  void paintStage();
  static std::string bgName(const ScriptLine& line);  // also that of the day's lesson
  void SetEffect(const std::string& name, const Ref<Node>& target, float seconds, float delay);
  void DelEffect(const std::string& name, const Ref<Node>& target, float seconds);
  void removeEffect(const Ref<Node>& effect);
  platform::Routine StopEffect(Ref<Node> effect);
  Ref<Node> GetTargetObject(const std::string& name) const;
  void startWave(const Ref<Node>& target, const char* controller, const std::string& state);

  // ---- text and voices

  void InitTextArea();
  void OpenTextArea(TEXTTYPE type, const std::string& speaker);
  void CloseTextArea();
  void SetTextArea(const std::string& name, const std::string& text, float speed);
  void tell(const char* message);  // the game's own words
  void SetVoice(const std::vector<std::string>& idols, const std::string& sheet, const std::string& cue);
  void SetVoiceText(const std::string& idol);
  void ResetLipSync();
  void UpdateTextLip();
  void showPlayModeIcon();
  bool isStageStill() const;  // nobody comes or goes

  // ---- the way through the script

  bool goTo(const std::string& tag);  // false when there is no such tag
  bool SetSwitchJump(const std::string& key, const SwitchRows& rows);
  void chooseRoute(const SwitchTable& table);
  void showBranchPoint();
  float freeSide() const;
  void takeLesson();
  void showHideButton(bool show);
  void toMinigame();
  bool isStoryMode() const;
  bool isSkipMode() const;

  // ---- music

  void SetBgmPlay(const std::string& name, float seconds, bool reset);
  void SetBgmVolume(float volume, float seconds);
  void takeOverMusic(const std::string& name);
  void UpdateBGMDacking();
  platform::Routine ProcWaiteFade(float delay, float seconds, float from, float to);

  // ---- loading

  platform::Routine LoadAsyncSceneData();
  platform::Routine LoadAsyncCharaModel();
  void UpdateAsyncCharaLoad();
  void preload(const ScriptLine& line);
  void LoadAbBg(const std::string& name);
  void LoadAbStill(const std::string& name);
  void LoadAbImage(const std::string& name);
  void LoadAbLive2d(const std::string& name);
  void LoadAbEmotion(const std::string& name);
  using Templates = platform::OrderedMap<std::string, Ref<Node>>;
  void LoadAbEffect(Templates& templates, const std::string& name, const char* missing);
  void LoadAbVoice(const std::string& name);
  void LoadAbMovie(const std::string& name);
  void LoadAbSe(const std::string& name);
  void LoadAbBgm(const std::string& name);
  void chooseLighting();
  // Each line from the current block on, until a mini-game that hasn't been played.
  void eachLineAhead(const std::function<void(const ScriptLine&, int block)>& see) const;

  // ---- windows and menu

  void AwakeTextArea();
  void AwakeEngine();
  void SetMenu();
  Ref<Common::UI::BaseWindow::ContentViewBase> askToEnd(platform::Callback<> closed);

  // What the template brings.
  Ref<ADVFadeMask> fadeMask;
  Ref<Node> singleColorBG, memoirFrame;
  Ref<ChoiceFrame> cardChoiceFrame;
  Ref<ChoiceResult> cardChoiceResult;
  Ref<Node> nullTextFrame, nullDayPanel, nullMenu, nullEventFrame;
  Ref<Common::UI::SpriteManager> sprManager;
  Ref<Node> charaModelPrefab;

  // What is made for it.
  Ref<ScriptController> m_ScriptController;
  Ref<Node> stage_, bgCameraObject, seManagerObj;
  Ref<VexaDepthOfField> bgCameraDOF;
  Ref<VexaDehoBgManager> bgManager;
  std::shared_ptr<FlipImageManager> flipImgManager;
  struct TextWindow {
    Ref<Node> base, plate, icon, switches;
    std::vector<Ref<platform::Image>> tinted;  // in the colour of who speaks
    Ref<platform::Animator> animator;
    Ref<platform::Text> name;
    Ref<TextAreaAnim> text;
    bool wasOpen = false;  // when the reader hid it
  } window_;

  // The script.
  Script script_;
  bool hasScript_ = false, start_scene = false, isAlreadyDispose = false;
  int scene_num = 0, scene_num_next = 1;
  bool m_bTapSkipEnable = true, m_bChoiceEnable = false;
  std::optional<float> waitLeft_;  // seconds until it goes on by itself
  bool presets_ = false;           // while the first block's stage is put in place
  std::deque<ScriptLine> tried_;   // by developers; the first one is being loaded
  // What the lines of a block leave for its end.
  struct BlockEnd {
    bool keepsWindow = true, hasText = false;
    TextLogData log;
  } end_;

  // The way through it.
  std::map<std::string, std::string> SwitchParamList;
  std::map<int, std::string> choice_tag_map;
  std::shared_ptr<QRVFW::HttpRequest::Vexa::CalendarEvent> event_data;

  // What is on the stage.
  platform::OrderedMap<std::string, Ref<CharaModelBase>> charaModelList;
  Templates emotionPrefabMap, EffectPrefabMap;
  std::map<std::string, Ref<Node>> dispFrameMap;
  bool enableBreathEffect = false;
  std::map<std::string, std::string> breathEffectStackMap;  // of those who speak next

  // Who speaks.
  std::string lastSpeaker_;
  int voicePlayerIdx = -1;
  bool m_bUseVoiceLip = false;
  std::vector<std::string> textlip_target;
  float textlip_count = 0, textlip_bias = 1;

  float bgmVolume = 1;
  bool forceStopDacking = false;

  // What is loaded.
  std::set<std::string> bgPrefabMap, loadSECuesheetList;
  std::shared_ptr<int> loads_ = std::make_shared<int>();  // whoever loads holds it, too
  bool isLoadedAb = false, isLoadedL2d = false;
  ModelBudget budget_;
};

}  // namespace Vexa::Scenes::Drama
