#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/animation/animator.h"
#include "platform/core/node.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama {

// One answer: the parts of "Prefabs/UI/Adv/ui_cell_select_talk".
class ChoiceFrameChild final : public platform::Component {
 public:
  int select_id = -1;
  platform::Ref<platform::Animator> entryOutAnimator;
  platform::Ref<platform::Button> button;
  platform::Ref<platform::Node> effectObj, nullCardParent;
  platform::Ref<platform::Text> text;
  void awake() override;
};

// Lets the player answer. The engine asks until IsChoiced, and then closes it.
class ChoiceFrame2 final : public platform::Component {
 public:
  FIELDS(gridRoot, guard_time, selected_time)

  struct ChoiceArg {
    std::vector<std::string> textList;
    std::vector<int> idList;       // one for each text
    std::vector<int> selectedIDs;  // taken when the block was read before
    bool isStoryArchive = false;   // then only those can be taken again
    bool isSudden = false;
  };

  // Once, before the first answers.
  void Init();
  // False when there is no answer to choose: nothing opens, and the story has to go on.
  [[nodiscard]] bool SetChoiceFrames(const ChoiceArg& arg);
  void OnClickID(int id);
  void Close();

  bool IsOpen() const { return is_open; }
  bool IsChoiced() const { return choiced; }
  int ChoiceID() const { return choiced_id; }  // stays after Close; -1 while none is chosen
  // Null for an id that has never been shown.
  const std::string* ChoiceText() const;
  const std::vector<std::string>& Texts() const { return textList; }
  platform::Ref<platform::Node> GetChoiceFrame() const { return GetChoiceFrame(choiced_id); }
  platform::Ref<platform::Node> GetChoiceFrame(int index) const;

  void update() override;
  void enable() override;

 private:
  void addCell();
  void AutoPlaySelect();
  void AutoPlaySuddenSelect();
  platform::Routine entryOutAnimation(bool entry);

  platform::Ref<platform::Node> gridRoot;
  float guard_time = 0.5f, selected_time = 1.2f;  // until a tap counts; from it until the story goes on
  float guard_t = 0, selected_t = 0, auto_t = 0;  // the last until the AUTO mode answers
  std::vector<std::string> textList;
  std::vector<platform::Ref<ChoiceFrameChild>> frameChilds;
  std::map<int, std::string> textMap;  // of all that it has shown
  int auto_selected_id = -1, choiced_id = -1;
  bool isSudden = false;
  bool clicked = false;  // not told by the id: scripts may use any number
  bool choiced = false, is_open = false;
};

}  // namespace Vexa::Scenes::Drama
