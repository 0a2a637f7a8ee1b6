/*
 * Builds a balloon under a given node and fills it with text and at most one picture. Set prefers
 * a sprite from the manager and otherwise loads a texture. While that load runs, loadFileName
 * holds its name; both callbacks clear it, so destroy can tell whether a load is left to cancel.
 */
#include "game/training/chapters/select/info_balloon.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterInfoBalloon)

namespace Vexa::Scenes::Training::ChapterSelect {

using Loader = Util::Loader::Manager;

platform::Ref<ChapterInfoBalloon> ChapterInfoBalloon::Create(const platform::Ref<platform::Node>& root,
                                                             const std::string& group, bool enableCanvas) {
  auto balloon = QRVFW::uGUI::Manager::Create<ChapterInfoBalloon>(
      "Prefabs/UI/Adv/ui_adv_chapter_info_balloon", {.root = root, .group = group});
  if (!balloon) return {};
  balloon->groupName = group;
  auto canvas = balloon->component<platform::Canvas>();
  canvas->setOverridesOrder(enableCanvas);
  canvas->setSortingOrder(canvas->sortingOrder() + 1);
  return balloon;
}

void ChapterInfoBalloon::Set(const ::HttpRequest::Util::SvDecoBaloon& balloon) {
  // Both pictures start hidden, so a balloon without a file shows text alone and a reused one
  // drops its earlier picture.
  icon->node().setActive(false);
  photoObj->setActive(false);
  text->setText(balloon.mes);
  if (balloon.file.empty()) return;
  if (auto sprite = sprManager->GetSprite(balloon.file)) {
    icon->setSprite(sprite);
    icon->node().setActive(true);
    return;
  }
  // Stored before the load starts, so that a callback running at once still leaves the name empty
  // afterwards.
  loadFileName = balloon.file + ".png";
  Loader::LoadTexture(loadFileName, groupName, photoImage,
                      {this,
                       [this](const auto& picture) {
                         loadFileName.clear();
                         photoObj->setActive(picture != nullptr);
                       }},
                      {this, [this] { loadFileName.clear(); }});
}

void ChapterInfoBalloon::destroy() {
  if (!loadFileName.empty()) Loader::CancelLoad(std::exchange(loadFileName, {}));
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
