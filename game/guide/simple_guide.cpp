/*
 * Decides whether a topic still has to be explained, and opens a window that pages through its
 * pictures. Scene finds the topic by its id and reads from a preference whether it has been seen;
 * View makes one cell for each picture and moves between them with the arrows. The preference is
 * written when the window has closed, not when it opens, so a topic cut short by the end of the
 * game comes up again. `_view` is shared by the whole program, and IsOpen answers from it.
 */
#include "game/guide/simple_guide.h"

#include <map>

#include "framework/ui/manager.h"
#include "game/common/event_receiver.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "platform/assets/asset.h"
#include "platform/files/preferences.h"

KNOWN(Vexa::Scenes::Tutorial::Simple::UI::View)

namespace Vexa::Scenes::Tutorial::Simple {

using platform::Preferences;

namespace {

// The images of a topic are its pages, shown from left to right in this order.
const std::map<int, Scene::Data> tutorial_data = {
    {1, {"育成しよう", {"tutorial_tex_001"}}},
    {2, {"デッキを編成しよう", {"tutorial_tex_005", "tutorial_tex_006", "tutorial_tex_007"}}},
    {3, {"チャプターをプレイしよう", {"tutorial_tex_002", "tutorial_tex_003", "tutorial_tex_004"}}},
    {4, {"チャプターの進め方", {"tutorial_tex_008"}}},
    {5, {"レッスンのやり方", {"tutorial_tex_009", "tutorial_tex_010", "tutorial_tex_011"}}},
    {100,
     {"ミニゲームの遊び方",
      {"tutorial_tex_012", "tutorial_tex_013", "tutorial_tex_014", "tutorial_tex_015"}}},
};
constexpr int kSeen = 1;
std::string seenKey(int id) { return "TutorialSimple_" + std::to_string(id); }

platform::Ref<UI::View> _view;  // the window opened last

}  // namespace

// ---------------------------------------------------------------- what has been seen

bool Scene::CheckTutorial(int id, bool open, bool force, platform::Callback<> closed) {
  if (!force && Preferences::read(seenKey(id), 0) == kSeen) return false;
  auto topic = tutorial_data.find(id);
  // Without `open` the caller just learns that the topic is due: no window opens, nothing is
  // marked as seen, and `closed` isn't run. An id that the table lacks ends the same way.
  if (!open || topic == tutorial_data.end()) return true;
  _view = UI::View::Create(topic->second, platform::Callback<>::always([id, closed] {
                             // `closed` may open another topic, which puts a new window into
                             // `_view`. The one that is closing is remembered first, so that the
                             // new one isn't dropped and IsOpen goes on reporting it.
                             auto closing = _view;
                             closed();
                             Preferences::write(seenKey(id), kSeen);
                             if (_view == closing) _view = nullptr;
                             Util::Loader::Manager::UnloadUnusedAsset(1);
                           }));
  return true;
}

bool Scene::IsOpen() { return bool(_view); }

void Scene::ClearPrefs() {
  for (auto& [id, topic] : tutorial_data) Preferences::remove(seenKey(id));
}

// ---------------------------------------------------------------- the window

namespace UI {

platform::Ref<View> View::Create(const Scene::Data& data, platform::Callback<> closed) {
  auto window = QRVFW::uGUI::Manager::Create<View>("Prefabs/UI/Common/ui_tutorial_window",
                                                   {.layer = QRVFW::uGUI::Layer::System});
  if (!window) return {};
  window->closed_func = std::move(closed);
  window->setUp(data);
  window->OpenWindow();
  return window;
}

void View::setUp(const Scene::Data& data) {
  title->setText(data.title);
  page_num_max = static_cast<int>(data.images.size());
  // The cell in the prefab is a mere template: it is hidden, and its copies are switched on one by
  // one.
  cell_tex->setActive(false);
  for (auto& image : data.images) {
    auto page = QRVFW::uGUI::Manager::Create(cell_tex, {.root = scroll->content()});
    page->setActive(true);
    page->componentBelow<platform::RawImage>()->setTexture(
        platform::Asset::builtIn("Images/TutorialTex/" + image)->as<platform::Texture>());
  }
  close->onClick().clear();
  close->onClick().add({this, [this] {
                          Util::Sound::Player::PlayCancel();
                          CloseWindow();
                        }});
  close->setInteractable(false);
  left_arrow->onClick().add({this, [this] { LeftScroll(); }});
  right_arrow->onClick().add({this, [this] { RightScroll(); }});
  showPage(0);
}

// Once the last page has been shown, the window can be closed from any.
void View::showPage(int page) {
  if (page < 0 || page >= page_num_max) return;
  page_num = page;
  const int last = page_num_max - 1;
  left_arrow->node().setActive(page > 0);
  right_arrow->node().setActive(page < last);
  // With a single picture the first page is also the last, so the window can be closed at once.
  if (page == last) close->setInteractable(true);
  // Spreads the pages evenly from 0 to 1: the second of three stands at 1/2 = 0.5. A lone page
  // would divide by zero, so it stays at 0.
  scroll->setNormalizedPosition(0, last > 0 ? static_cast<float>(page) / static_cast<float>(last) : 0);
  page_text->setText(std::to_string(page + 1) + "/" + std::to_string(page_num_max));
}

void View::OpenWindow() {
  anim->crossFade("scale_in", 0);
  anim->advance(0);
}

void View::CloseWindow() {
  // Further taps find no listener, so the button can't start the closing a second time while it is
  // animated.
  close->onClick().clear();
  auto receiver = Common::Animation::EventReceiver::Of(anim);
  anim->crossFade("scale_out", 0);
  anim->advance(0);
  receiver->onEnd = {this, [this](int) {
                       // Taken out before it runs, so a repeated end event can't run the same
                       // callback again.
                       std::exchange(closed_func, nullptr)();
                       node().remove();
                     }};
}

}  // namespace UI

}  // namespace Vexa::Scenes::Tutorial::Simple
