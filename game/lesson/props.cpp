/*
 * Loads the props of a lesson and moves their animators together. Controllers are asked for once
 * and kept from lesson to lesson, while models belong to one lesson and are dropped by Clear. Both
 * kinds of loading are only counted, so callers poll until the counts are settled. A prop gets its
 * controller at the moment its model arrives and not later, so the controllers have to be there
 * before props are added.
 */
#include "game/lesson/props.h"

#include "framework/core/scene_object.h"
#include "game/common/common_load.h"
#include "platform/values/strings.h"

namespace Vexa::Scenes::Drama::Lesson {

using platform::AnimatorController;

void LessonPropItemManager::LoadController() {
  // A second round would push answered_ past the number of names, and isFinishedLoadController,
  // which tests for equality, would turn false again.
  if (std::exchange(isAsked_, true)) return;
  for (std::string name : controllerNameList) {
    auto take = [this, name](const Controller& controller) {
      ctrlMap[platform::lowerCase(name)] = controller;
      ++answered_;
    };
    MGCommonLoad<const AnimatorController>(name, {}, {this, take}, {this, [this, name] {
                                                                      platform::Log::warning("no " + name);
                                                                      ++answered_;
                                                                    }});
  }
}

LessonPropItemManager::Controller LessonPropItemManager::getAnimator(const std::string& name) const {
  auto found = ctrlMap.find(platform::lowerCase(name));
  return found == ctrlMap.end() ? nullptr : found->second;
}

void LessonPropItemManager::AddItem(const std::string& itemFile, const std::string& animator, int idx,
                                    const NodeRef& root) {
  ++waiting_;
  auto take = [this, animator, idx, root, lesson = lesson_](const NodeRef& model) {
    // Clear has already set waiting_ to zero for the models of an earlier lesson. Counting a late
    // one down would give -1, and isFinishedLoadModel would stay false.
    if (lesson != lesson_) return;
    // This comes before the test of the root, so a root that has gone meanwhile doesn't hold up
    // the loading.
    --waiting_;
    if (!root) return;
    PropItem item{platform::Node::copy(model, root), idx, {}};
    item.animator = item.obj->component<platform::Animator>();
    if (!item.animator) item.animator = item.obj->add<platform::Animator>();
    if (getAnimator(animator)) item.animator->setController(animator);
    // The copy stays on the unseen layer until SetActive(true).
    QRVFW::Common::SetLayerRecrusively(*item.obj, LAYER_WATER);
    itemList.push_back(std::move(item));
  };
  auto missing = [this, itemFile, lesson = lesson_] {
    platform::Log::warning("a lesson lacks its prop " + itemFile);
    if (lesson == lesson_) --waiting_;
  };
  MGCommonLoad<platform::Node>(itemFile + ".prefab", {}, {this, take}, {this, missing});
}

void LessonPropItemManager::Clear() {
  // From here on, answers still under way carry an old number and are ignored.
  ++lesson_;
  waiting_ = 0;
  for (auto& item : std::exchange(itemList, {}))
    if (item.obj) item.obj->remove();
}

void LessonPropItemManager::SetLayer() {
  for (auto& item : itemList)
    if (item.animator) item.animator->setInteger("layer", item.animIdx);
}
void LessonPropItemManager::SetTrigger(const std::string& name) {
  for (auto& item : itemList)
    if (item.animator) item.animator->setTrigger(name);
}
void LessonPropItemManager::SetInteger(const std::string& name, int i) {
  for (auto& item : itemList)
    if (item.animator) item.animator->setInteger(name, i);
}
void LessonPropItemManager::SyncAnime(float time) {
  // Each prop keeps the state it is in; only its place in that state changes, on its own layer.
  for (auto& item : itemList)
    if (item.animator) item.animator->play(item.animator->current(item.animIdx).name, item.animIdx, time);
}
void LessonPropItemManager::DebugLog() const {
  for (auto& item : itemList)
    if (item.animator)
      platform::Log::info("prop" + std::to_string(item.animator->current(item.animIdx).normalizedTime));
}
void LessonPropItemManager::SetActive(bool flag) {
  // Only the rendering layer is switched. The nodes stay active, so hiding a prop here doesn't
  // deactivate its animator.
  for (auto& item : itemList)
    if (item.obj) QRVFW::Common::SetLayerRecrusively(*item.obj, flag ? LAYER_SDCHARA : LAYER_WATER);
}

}  // namespace Vexa::Scenes::Drama::Lesson
