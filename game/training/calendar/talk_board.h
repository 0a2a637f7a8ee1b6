#pragma once

#include <string>
#include <vector>

#include "framework/ui/icon_text.h"
#include "game/common/event_receiver.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Training::Calendar::UI::Talk {

// An idol with something to say slides in over a screen.
class View final : public platform::Component {
 public:
  FIELDS(bgCharacter, nameBoard, talkBoard, animRoot, eventRecv)
  // When it leaves: at the player's first tap, or after a time.
  enum class TYPE : std::int32_t { SCHEDULE, CHAPTER_SELECT };

  // None when there is no such template.
  static platform::Ref<View> Create(const std::string& group, const platform::Ref<platform::Node>& parent);

  void SetText(int idolId, const std::string& text);
  // A face by its picture's name, without a name plate. The text may hold icons.
  void SetText(const std::string& file, const std::string& text);
  void SetChara(int idolId);

  // Once for each board. `onFinished` is called when it has left.
  void Entry(platform::Callback<> onFinished);
  // Comes after `wait` seconds and stays for `time`; taps do nothing.
  void EntryTips(platform::Callback<> onFinished, float time, float wait);
  void TapEvent();
  void SetTrigger(std::string_view name) { animRoot->setTrigger(name); }

  void update() override;

 private:
  void showFace(const std::string& picture);
  platform::Routine leaveLater(float wait);
  platform::Routine showTips(float time, float wait);

  platform::Ref<platform::Node> bgCharacter, talkBoard;
  std::vector<platform::Ref<platform::Node>> nameBoard;  // by the idol's unit, from 1
  platform::Ref<platform::Animator> animRoot;
  platform::Ref<Vexa::Common::Animation::EventReceiver> eventRecv;
  platform::Callback<> onFinished;
  bool isStarted = false, isTapped = false;
  TYPE type = TYPE::SCHEDULE;
};

}  // namespace Vexa::Scenes::Training::Calendar::UI::Talk
