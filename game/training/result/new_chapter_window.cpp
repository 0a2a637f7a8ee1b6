/*
 * Fills a small window from a prefab with the given texts and reports when the player has closed
 * it. Setup has to store the callback before the window can be closed. The close button starts the
 * closing animation, and only its end calls the callback and removes the node.
 */
#include "game/training/result/new_chapter_window.h"

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"
#include "game/common/sound.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::UI::NewChapter::View)

namespace Vexa::Scenes::Training::ChapterResult::UI::NewChapter {

platform::Ref<View> View::Create(const std::string& title, const std::string& deco,
                                 const std::string& content, platform::Callback<> closed) {
  auto window = QRVFW::uGUI::Manager::Create<View>(
      "Prefabs/Scenes/Training/ChapterResult/UI/ui_newchapter_window", {.layer = QRVFW::uGUI::Layer::System});
  // The callback is called here too, so a caller that waits for it goes on without a window.
  if (!window) return closed(), nullptr;
  window->Setup(title, deco, content, std::move(closed));
  window->OpenWindow();
  return window;
}

void View::Setup(const std::string& titleText, const std::string& decoText, const std::string& contentText,
                 platform::Callback<> closed) {
  for (auto& [text, words] : {std::pair{&title, &titleText}, {&deco, &decoText}, {&content, &contentText}})
    if (!words->empty()) (*text)->setText(*words);
  close->onClick().clear();
  close->onClick().add({this, [this] {
                          Util::Sound::Player::PlayCancel();
                          CloseWindow();
                        }});
  closed_func = std::move(closed);
}

void View::play(std::string_view state) {
  anim->crossFade(state, 0);
  anim->advance(0);
}

void View::OpenWindow() { play("scale_in"); }

void View::CloseWindow() {
  // A second press during the closing animation would start it again, so the handler goes first.
  close->onClick().clear();
  play("scale_out");
  // The stored callback is emptied before it is called, and the node is removed only afterwards.
  Vexa::Common::Animation::EventReceiver::Of(anim)->onEnd = {this, [this](int) {
                                                               std::exchange(closed_func, nullptr)();
                                                               node().remove();
                                                             }};
}

}  // namespace Vexa::Scenes::Training::ChapterResult::UI::NewChapter
