#pragma once

#include <string>

#include "platform/animation/animator.h"
#include "platform/core/callback.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG01 {

// The film's director: he comes on between the phases, says a line, and goes. To let him go:
//   director->onEnd = {this, [this] { next(); }};
//   director->Anim()->setTrigger("onOut");
class Director final : public platform::Component {
 public:
  FIELDS(chatText, anim, tex)
  OPERATIONS(OnEnd)
  static constexpr int kNextLine = -1;

  // One of his four lines. kNextLine goes through them; any other leaves that order alone.
  void SetText(int id);
  const platform::Ref<platform::Animator>& Anim() const { return anim; }
  void OnEnd() { onEnd(); }
  platform::Callback<> onEnd;  // he has gone

  void awake() override;

 private:
  platform::Ref<platform::Text> chatText;
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::RawImage> tex;
  int id = 0;  // which of the directors: the drama's attribute
  int textCnt = 0;
};

// The slate that is clapped when shooting starts.
class KachinkoData final : public platform::Component {
 public:
  FIELDS(anim, titleText, sceneHeadText, sceneDescriptionText)
  OPERATIONS(OnAnimationEnd, OnAnimationEvent)
  static constexpr float WAIT_TIME = 0.5f;

  void OnInit(int gameId);
  // Parts 0 and 1 have four cuts each; part 2 is the climax.
  void OnSetData(int partId, int cutId);
  void OnStart();
  void OnAnimationEnd(int no) { onEnd(no); }
  void OnAnimationEvent(int no) { onEvent(no); }

  platform::Callback<int> onEnd, onEvent;
  platform::Ref<platform::Animator> anim;
  bool IsEnd = false;

 private:
  platform::Ref<platform::Text> titleText, sceneHeadText, sceneDescriptionText;
  int gameId = 0;
  float waitTimer = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG01
