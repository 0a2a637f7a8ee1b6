#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "game/chara/drawn/fade_in_out.h"
#include "game/chara/drawn/lighting_manager.h"
#include "game/chara/drawn/voice_lip_sync.h"
#include "platform/animation/animator.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Drama {

class CharaModelBase;
class LivingModel;

// A fade or a change of size that waits for its turn.
struct CharaModelTask {
  using TempFunc = void (CharaModelBase::*)(CharaModelTask&);
  bool isRunning = false, isFinished = false, isSkip = false;
  TempFunc Exec = nullptr, Skip = nullptr, ForceFinish = nullptr;
  float time = 0, delay = 0;
  enum class Kind { Fade, Scale } kind = Kind::Fade;
  bool enableModel = false;  // of a fade: true shows
  float scale = 1;           // of a change of size
  bool isScaleUp = false;
};

// One drawn character on a stage: comes and goes by fades, one at a time, and carries the effects on head and
// body.
class CharaModelBase final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  FIELDS(emoEffectRoot)
  enum FadePattern : std::int32_t { NONE, NORMAL, POSE_CHANGE };
  static const std::map<FadePattern, float> TimeMap;  // how long each takes, also as a delay

  // By a model's name, "A1_p1_c1".
  void Init(const std::string& name);
  void Load();
  void LoadFrom(const Ref<Node>& found);  // a copy of this one
  void Unload();
  void AddLoadLightingTexture(int type);
  bool IsInitialized() const { return isInitialized_; }
  bool IsLoaded() const { return isLoaded_; }
  bool IsFailed() const { return isFailed_; }  // there is no such model

  const std::string& modelName() const { return modelName_; }
  const std::string& idolTag() const { return idolTag_; }  // "A1"

  void AddTaskFade(bool enableDisp, FadePattern fadeType, FadePattern delayType, float fadeTime);
  void AddTaskScale(float scale, bool isScaleUp, float time, float delay);
  void SkipAllTask();
  bool isEnableDisp() const { return charaModel && charaModel->active(); }
  bool IsNowFadeIn() const { return fadeIn_; }
  bool IsNowFadeOut() const { return fadeOut_; }
  bool IsNowFade() const { return fadeIn_ || fadeOut_; }
  bool IsNowScale() const { return isNowScale_; }
  bool IsEnableScale = false;  // shown enlarged

  // What belongs to the head or the body, by the end of its name. There is one of each, and a breath besides.
  void AddEmotion(const std::string& fileName, const Ref<Node>& effect, bool isBreath);
  void DeleteEmotion(const std::string& name);
  void DeleteAllEmotion();

  void SetMouthOpen(float open);
  // The eyes, then the head, turn to a place in the world: to whoever speaks.
  void LookAt(platform::Vec3 place);
  void StopLookingAt();
  platform::Vec3 headPlace() const;

  Ref<Node> model() const { return charaModel; }
  Ref<platform::Animator> animator() const { return animator_; }
  Ref<CharaLightingManager> lightingManager() const { return lighting_; }
  Ref<VoiceLipSyncConnecter> voiceLipSync() const { return voiceLipSync_; }
  Ref<VexaFadeInOut> fader() const { return vexaFadeInOut; }
  Ref<LivingModel> living() const { return living_; }
  bool isAnimationReset = true;  // its next expression is the first since it was hidden

  void update() override;

 private:
  using Task = CharaModelTask;
  using Effects = std::map<std::string, Ref<Node>>;

  platform::Routine setUp();
  void SetCharaActive(bool flag);
  void SetEmotionActive(bool flag);
  void UpdateEmotion();
  bool containsDuplicationTask(bool enableDisp) const;
  void add(Task task);
  void UpdateTask();
  void StartFade(Task& task);
  void StartFadeSkip(Task& task);
  void EndFade(Task& task);
  void UpdateFade();
  void StartScale(Task& task);
  void StartScaleSkip(Task& task);
  void EndScale(Task& task);
  void UpdateScale();
  void showView(bool shown);
  static void clear(Effects& effects);

  std::string modelName_, idolTag_;
  bool isInitialized_ = false, isLoaded_ = false, isFailed_ = false, isLoading_ = false;
  std::vector<int> loadLightingTextureList;
  Ref<Node> modelView, charaModel, emoEffectRoot;
  Ref<platform::RawImage> cutImage;
  Ref<platform::Animator> animator_;
  Ref<CharaLightingManager> lighting_;
  Ref<VoiceLipSyncConnecter> voiceLipSync_;
  Ref<VexaFadeInOut> vexaFadeInOut;
  Ref<LivingModel> living_;

  std::deque<Task> taskQueue;
  std::optional<Task> nowTask;
  bool fadeIn_ = false, fadeOut_ = false;
  float fadeTime = 0, fadeDelayTime = 0, fadeFrom = 0, fadeTo = 0, fadeCalcTime = 0;
  bool isNowScale_ = false;
  float scaleTime = 0, scaleDelayTime = 0, scaleCalcTime = 0;
  platform::Vec3 scaleFrom{1}, scaleTo{1};

  Effects effectHeadMap, effectBodyMap, effectBreathMap;
};

}  // namespace Vexa::Scenes::Drama
