#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/animation/animator.h"

namespace Vexa::Scenes::Drama::Lesson {

// The things that idols practise with. They stand beside them, unseen until the lesson begins, and move in
// step with them. What can't be had counts as loaded; the lesson goes on without it.
class LessonPropItemManager final : public platform::Tracked {
 public:
  using NodeRef = platform::Ref<platform::Node>;
  using Controller = std::shared_ptr<const platform::AnimatorController>;
  static constexpr int LAYER_WATER = 4, LAYER_SDCHARA = 8;  // which the camera doesn't see, and which it does
  static constexpr const char *ANIMCTRL_PAIRPROPA = "PairPropA.controller",
                              *ANIMCTRL_PAIRPROPB = "PairPropB.controller",
                              *ANIMCTRL_SINGLPROP = "SingleProp.controller";

  void LoadController();
  bool isFinishedLoadController() const { return answered_ == std::size(controllerNameList); }
  Controller getAnimator(const std::string& name) const;

  // `idx` is the layer of its controller on which it plays.
  void AddPropItem_Single(const std::string& itemFile, int idx, const NodeRef& root) {
    AddItem(itemFile, ANIMCTRL_SINGLPROP, idx, root);
  }
  void AddPropItem_PairA(const std::string& itemFile, int idx, const NodeRef& root) {
    AddItem(itemFile, ANIMCTRL_PAIRPROPA, idx, root);
  }
  void AddPropItem_PairB(const std::string& itemFile, int idx, const NodeRef& root) {
    AddItem(itemFile, ANIMCTRL_PAIRPROPB, idx, root);
  }
  bool isFinishedLoadModel() const { return waiting_ == 0; }
  int count() const { return static_cast<int>(itemList.size()); }
  // Those of an earlier lesson.
  void Clear();

  void SetLayer();
  void SetTrigger(const std::string& name);
  void SetInteger(const std::string& name, int i);
  void SyncAnime(float time);
  void SetActive(bool flag);
  void DebugLog() const;  // where each of them is in what it plays

 private:
  struct PropItem {
    NodeRef obj;
    int animIdx;
    platform::Ref<platform::Animator> animator;
  };
  void AddItem(const std::string& itemFile, const std::string& animator, int idx, const NodeRef& root);

  static constexpr const char* controllerNameList[] = {ANIMCTRL_PAIRPROPA, ANIMCTRL_PAIRPROPB,
                                                       ANIMCTRL_SINGLPROP};
  std::map<std::string, Controller> ctrlMap;  // by names in lower case
  std::size_t answered_ = 0;
  bool isAsked_ = false;
  int waiting_ = 0, lesson_ = 0;  // props under way, and a number that tells those of an earlier lesson apart
  std::vector<PropItem> itemList;
};

}  // namespace Vexa::Scenes::Drama::Lesson
