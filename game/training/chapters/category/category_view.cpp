/*
 * Changes the look and the actions of the three category buttons. It works out no status itself:
 * Control reads the reply and passes in what is locked, new or on. Setup gives the two event texts
 * their defaults, isEnableBtn shows one of them at a time, and noEventList may replace the one for
 * a locked event.
 */
#include "game/training/chapters/category/category_view.h"

KNOWN(Vexa::Scenes::ChapterSelect::Category::View)

namespace Vexa::Scenes::ChapterSelect::Category {

void View::Setup() {
  txt_open->setText("イベント開催中！");
  txt_close->setText("初心者ミッションクリアで開放！");
}

void View::initBtn(platform::Callback<> normal, platform::Callback<> boost, platform::Callback<> event) {
  std::pair<platform::Ref<platform::Button>, platform::Callback<>*> all[] = {
      {btnNormal, &normal}, {btnBoost, &boost}, {btnEvent, &event}};
  for (auto& [button, action] : all) {
    // The old action goes in any case, so an empty callback leaves the button without one.
    // Control::choose makes use of this.
    button->onClick().clear();
    if (*action) button->onClick().add(std::move(*action));
  }
}

void View::isEnableBtn(int tab, bool locked) {
  // The normal button has no lock, so its tab is ignored here.
  if (tab != Event && tab != Boost) return;
  bool isEvent = tab == Event;
  (isEvent ? btnEvent : btnBoost)->setInteractable(!locked);
  auto& gray = isEvent ? grayEvent : grayBoost;
  gray->BuildObject();
  gray->m_gray = locked ? 1.f : 0.f;
  (isEvent ? icon_lock_event : icon_lock_boost)->setActive(locked);
  // Only the event has texts on its door; the rest is for both.
  if (!isEvent) return;
  txt_close->node().setActive(locked);
  txt_open->node().setActive(!locked);
}

void View::showEvent(int event_id) {
  std::string picture = "scene/chapters_event_" + std::to_string(event_id);
  // An event without a picture of its own keeps the one that is already there.
  if (platform::Sprite::exists(picture)) grayEvent->component<platform::Image>()->setSprite(picture);
}

void View::createNewIcon(int index) {
  // A place beyond the list of roots gets no mark.
  if (index < static_cast<int>(icon_mark_root.size()))
    QRVFW::uGUI::Manager::Create(newIcon, {.root = icon_mark_root[index], .group = GroupName});
}

}  // namespace Vexa::Scenes::ChapterSelect::Category
