#include "game/debug/show_scene.h"

#include "game/common/camera_registry.h"
#include "game/debug/plain_figure.h"
#include "platform/render/camera.h"
#include "platform/templates/templates.h"
#include "platform/timeline/shots.h"

KNOWN(Vexa::Scenes::Show::Scene)
KNOWN(Vexa::Scenes::Show::View)

namespace Vexa::Scenes::Show {

using platform::Node;
using platform::Ref;

namespace {

struct Song {
  const char* show;
  const char* idols[5];
};
constexpr Song kSongs[] = {{"mg00_01", {"a1", "a2", "a3", "a4", "a5"}}};

}  // namespace

void View::OnShow() {
  show_ = (show_ + 1) % static_cast<int>(std::size(kSongs));
  show();
}

void View::OnSection() {
  auto* sections = director_->track("Sections");
  if (!sections) return;
  for (auto* clip : sections->clips())
    if (clip->start > director_->time()) return go(clip->start - director_->time());
  director_->setTime(0);
}

void View::OnHold() {
  if (director_->playing())
    director_->pause();
  else
    director_->play();
}

void View::go(double seconds) {
  director_->setTime(director_->time() + seconds);
  director_->evaluate();
}

void View::show() {
  if (stage_) stage_->remove();
  stage_ = platform::Templates::create("Prefabs/Stage/ShowStage");
  stage_->find("TimelineCamera")->component<platform::Camera>()->setBackground({0.12f, 0.15f, 0.35f, 1});
  platform::Templates::create("models/stage_floor", stage_);

  const Song& song = kSongs[show_];
  director_ = stage_->add<platform::Director>();
  director_->setTimeline(platform::Templates::get(std::string("shows/") + song.show));
  for (int i = 0; i < 5; ++i)
    director_->bind(std::string("Chara") + static_cast<char>('A' + i),
                    Figures::makeFigure(song.idols[i], "0000100", stage_));
  for (auto* track : director_->tracks())  // one camera at a time
    if (dynamic_cast<platform::ShotTrack*>(track)) track->setEnabled(track->name() == "Main");
  director_->setLoops(true);
}

void View::update() {
  std::string section;
  if (auto* sections = director_->track("Sections"))
    for (auto* clip : sections->clips())
      if (clip->playing()) section = clip->node().name();
  if (std::exchange(section_, section) != section) label->setText(std::string(kSongs[show_].show) + "  " + section);
}

void View::destroy() {
  if (stage_) stage_->remove();
}

void Scene::OnStartScene() {
  constexpr int kBehind = -1000;
  if (page_) return;
  page_ = platform::Templates::create("Prefabs/Scenes/Show/ShowScene");
  Util::Cam::Manager::AttachCanvasCamera(page_, "UICamera", kBehind);
}

void Scene::OnDestroyScene() {
  if (page_) page_->remove();
}

}  // namespace Vexa::Scenes::Show
