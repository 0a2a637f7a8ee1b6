/*
 * Takes over the idols' icons for the climax and tells when their entry and exit animations are
 * nearly over. OnInit moves the icons into their places; after that, routines poll the shared
 * animator and raise IsEntryEnd or IsCloseEnd.
 */
#include "game/minigame/drama/filming/climax/icon_holder.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::CharIcon)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGClimax::CharIconManager)

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

using platform::Vec3;

void CharIcon::OnSetIcon(const platform::Ref<platform::Node>& icon) {
  icon->setParent(iconRoot, false);
  icon->setLocalPosition(Vec3(0));
  icon->setLocalScale(Vec3(1));
  icon->setActive(true);
}

void CharIconManager::OnInit(const platform::Ref<Common::MGCharaIconManager>& icons) {
  // The shorter list sets the end: with five icons and three places, the last two icons stay where
  // they were.
  for (int i = 0; i < std::min<int>(icons->Count(), static_cast<int>(charIconList.size())); ++i) {
    charIconList[i]->OnSetIcon(&icons->Item(i)->node());
    if (auto mark = icons->Item(i)->PassionMax()) mark->setActive(false);
  }
}

void CharIconManager::OnCloseCharIcon() {
  anim->setTrigger("close");
  startRoutine(watch("icon_out", {this, [this] { IsCloseEnd = true; }}));
}

void CharIconManager::OnStartCheckEntryEnd() {
  startRoutine(watch("icon_entry", {this, [this] { IsEntryEnd = true; }}));
}

void CharIconManager::OnEntryEnd() {
  onEntryEnd();
  IsEntryEnd = true;
}

platform::Routine CharIconManager::watch(std::string state, platform::Callback<> ended) {
  constexpr float kNearlyOver = 0.9f;
  // The name is tested too, because before the transition the animator still reports the former
  // state, whose time may already be past 0.9.
  while (!anim->current().isName(state) || anim->current().normalizedTime <= kNearlyOver)
    co_yield platform::Wait{};
  ended();
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax
