#pragma once

#include "platform/animation/animator.h"
#include "platform/render/camera.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// What appears above the idols of the waiting room.
namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

class CharStatus;
class CharUIManager;

// The sign of how an idol feels; of eAbnormalState, for who isn't just well.
void LoadConditionIcon(const platform::Ref<platform::RawImage>& image, int state);

// What ails an idol, and the sparkles when it is over. It stays with her.
class CharUI final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(iconObj, rootEffectRecovery, rootEffectFever)

  void OnInitialize(const platform::Ref<CharStatus>& idol);
  void OnRecovery(int charId, int card);
  void OnIconOff() { iconObj->setActive(false); }

  platform::Ref<CharUIManager> charUIManager;

  void lateUpdate() override;

 private:
  Node iconObj, rootEffectRecovery, rootEffectFever;
  Node recoveryEffect, feverEffect;  // templates
  Node sdcharObj;                    // her figure
  bool isInitialized = false;
};

class CharUIManager final : public platform::Component {
 public:
  static constexpr const char* CHARUI_PATH = "Prefabs/Scenes/MiniGame/MG01/MGWaitingRoom/UI/charUI";
  void Intialize();
  platform::Ref<CharUI> GetCharUI(int index) const {
    return index >= 0 && index < static_cast<int>(charUIList.size()) ? charUIList[index]
                                                                     : platform::Ref<CharUI>();
  }

  std::vector<platform::Ref<CharUI>> charUIList;  // by the place where the idols stand
  platform::Ref<platform::Camera> camera;         // films the idols
};

// What an idol says: plainly, or beaming when the help was the right one.
class ChatBase final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Text = platform::Ref<platform::Text>;
  FIELDS(anim, normalBase, normalParts, normalText, goodBase, goodParts, goodText)
  void Say(const std::string& line, bool isGood);
  void Out() { anim->setTrigger("out"); }

 private:
  platform::Ref<platform::Animator> anim;
  Node normalBase, normalParts, goodBase, goodParts;
  Text normalText, goodText;
};

// How each idol thanks. `card`: for its help; kPlain when it was only kind.
struct Thanks {
  static constexpr int kPlain = 8;
  static const std::string& line(int charId, int card);
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom
