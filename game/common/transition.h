#pragma once

#include "framework/scene/attribute.h"
#include "game/common/colour_fade.h"
#include "game/common/event_receiver.h"
#include "platform/ui/image.h"

// What covers the screen while one scene follows another.
namespace Vexa::Transition {

enum class TYPE : std::int32_t { NONE, FADE, SCREEN_01, SCREEN_02, SCREEN_03 };

class Cover : public platform::Component, public QRVFW::Scene::ITransition {
 public:
  bool IsDone() const override { return isDone; }
  platform::Ref<platform::Node> gameObject() const override { return &node(); }
  bool IsStable() const override { return isStable; }
  void SetStable(bool stable) override { isStable = stable; }
  // Whether anything of it is on the screen.
  bool covers() const { return isForward || !isDone; }

  int AddDoneEvent(platform::Callback<> done) { return onDone.add(std::move(done)); }
  void RemoveDoneEvent(int id) { onDone.remove(id); }
  void RemoveAllDoneEvent() { onDone.clear(); }

 protected:
  bool isForward = false, isDone = true, isStable = false;
  platform::Event<> onDone;
};

// Fades to a colour and back. Its listeners hear of the end of both.
class Fade final : public Cover {
 public:
  FIELDS(imgFill, targetColor, TIME, mask)
  void Play(bool forward) override;
  // Covers the screen at once; the next scene uncovers it.
  void Close();
  // Goes on after Pause.
  void Play() { pause = false; }
  void Pause() { pause = true; }
  // The listeners don't hear of one that takes no time.
  void Run(platform::Color from, platform::Color to, float seconds);
  void SetColor(platform::Color color);
  platform::Color GetColor() const { return imgFill->color(); }
  float GetAlpha() const { return GetColor().a; }

  void awake() override;
  void update() override;

 private:
  platform::Ref<platform::Image> imgFill;
  platform::Ref<platform::Node> mask;  // keeps touches from the scene below
  platform::Color targetColor{0, 0, 0, 1}, clrOrignal;
  Common::ColourFade fade;
  float TIME = 0.25f;
  bool pause = false;
};

// Covers the screen with the animation "entry" and uncovers it with "out". Its listeners hear of the end of
// the latter.
class Screen : public Cover {
 public:
  struct Arg {
    virtual ~Arg() = default;
  };
  FIELDS(anim, anim_event, mask)
  void Play(bool forward) override;
  virtual void SetArg(std::shared_ptr<Arg>) {}
  void awake() override;

 private:
  void ended();
  platform::Ref<platform::Animator> anim;
  platform::Ref<Common::Animation::EventReceiver> anim_event;
  platform::Ref<platform::Node> mask;
};

// Shows photo cards meanwhile. Change the scene when they are there:
//
//   auto photos = std::make_shared<ScreenPhoto::ArgPhoto>();
//   photos->photoIds = {cardId, otherCardId};
//   photos->onFinishedLoad = {this, [] { Manager::ChangeScene("Training.Calendar"); }};
class ScreenPhoto final : public Screen {
 public:
  struct ArgPhoto : Arg {
    std::vector<int> photoIds;  // base ids of cards
    platform::Callback<> onFinishedLoad;
  };
  FIELDS_AFTER(Screen, rawPhotos)
  void SetArg(std::shared_ptr<Arg> arg) override;

 private:
  std::vector<platform::Ref<platform::RawImage>> rawPhotos;
};

// The transitions of the game, and which of them the next scene change plays.
class Manager {
 public:
  // Once, after the scene manager's start.
  static void Initialize();
  static platform::Ref<Cover> Get(TYPE type) { return transition_list[static_cast<std::size_t>(type)]; }

  static void SetDefaultTransition(TYPE type);
  static void SetTransition(TYPE type);
  static void ResetDefaultTransition() { SetTransition(default_type); }
  // For the next change only.
  static void SetTransitionOnce(TYPE type);
  static void SetArg(std::shared_ptr<Screen::Arg> arg);

 private:
  static void handOver();
  static void EndTransition();

  static inline std::array<platform::Ref<Cover>, 5> transition_list;
  static inline platform::Ref<Cover> used;  // by the scene manager
  static inline TYPE default_type = TYPE::NONE, now_type = TYPE::NONE, old_type = TYPE::NONE;
  static inline bool once_reset = false;  // now_type serves one change only
  static inline bool waits = false;       // for the end of the one that runs
};

}  // namespace Vexa::Transition
