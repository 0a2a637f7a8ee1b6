/*
 * Renders a drama's film and then its climax, and lays the photos and subtitles out on the page.
 * show rebuilds the stage with the drama's five idols and starts the first film; update waits for
 * its end, starts the climax, and fills the page once that is rendered too. climax_ and isFilled_
 * mark how far this has come, so show resets both.
 */
#include "game/minigame/drama/viewer/film_scene.h"

#include "game/chara/combine_mesh.h"
#include "platform/ui/image.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Film::Scene)
KNOWN(Vexa::Scenes::Film::View)

namespace Vexa::Scenes::Film {

void View::show() {
  struct Role {
    const char* idol;
    int clothes;
  };
  // drama_ picks the row without a check, so it must stay from 0 to 4.
  constexpr Role kCasts[kDramas][5] = {{{"a3", 300}, {"c4", 302}, {"b3", 400}, {"b4", 301}, {"c1", 400}},
                                       {{"d3", 304}, {"a1", 300}, {"b1", 301}, {"c2", 400}, {"c3", 303}},
                                       {{"a4", 400}, {"c2", 301}, {"c4", 300}, {"e1", 303}, {"b4", 301}},
                                       {{"e1", 303}, {"b1", 302}, {"a2", 302}, {"d2", 400}, {"b2", 302}},
                                       {{"a1", 303}, {"d1", 303}, {"a5", 303}, {"c4", 303}, {"e2", 303}}};
  if (stage_) stage_->remove();
  stage_ = platform::Node::create("FilmStage");
  auto idols = platform::Node::create("idols", stage_);
  idols->setPosition({0, -7000, 0});
  actors_.clear();
  for (auto& role : kCasts[drama_])
    actors_.push_back(
        VexaCombineMesh::Make(role.idol, platform::format("{0:0000000}", role.clothes), idols).m_Base);
  name_ = platform::format("MG01_{0:00}", drama_ + 1);
  cuts_ = film(name_);
  climax_ = nullptr;
  isFilled_ = false;
  label->setText("drama " + std::to_string(drama_ + 1));
}

View::Cuts View::film(const std::string& name) {
  Cuts made;
  TimelineManagerActionTiny::Make(name, stage_, {this, [&](const Cuts& cuts) { made = cuts; }});
  if (!made) return {};
  made->SetActors(actors_);
  made->GetRenderTextures();
  return made;
}

void View::update() {
  // The climax starts only from finished cuts, so once isReady holds, both films exist and fill
  // may use them unchecked. If no film comes back, climax_ stays null and the next update tries
  // again.
  if (!climax_ && cuts_ && cuts_->IsRenderEnd()) {
    cuts_->node().setActive(false);  // one film at a time
    climax_ = film(name_ + "_CM");
  }
  if (isFilled_ || !isReady()) return;
  isFilled_ = true;
  fill(cuts_, *node().find("view/cuts"));
  fill(climax_, *node().find("view/climax"));
}

// Each place has as many photos as belong to a line.
void View::fill(const Cuts& cuts, const platform::Node& places) {
  std::size_t photo = 0, line = 0;
  for (platform::Node* place : places.children()) {
    for (auto& image : place->componentsBelow<platform::RawImage>())
      image->setTexture(photo < cuts->m_result.size() ? cuts->m_result[photo++] : nullptr);
    if (auto text = place->componentBelow<platform::Text>())
      text->setText(line < cuts->m_subtitle.size() ? cuts->m_subtitle[line++] : "");
  }
}

}  // namespace Vexa::Scenes::Film
