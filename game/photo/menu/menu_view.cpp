#include "game/photo/menu/menu_view.h"

#include "framework/scene/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/cards/photo_list.h"

KNOWN(Vexa::Scenes::CardMenu::UI::View)

namespace Vexa::Scenes::CardMenu::UI {

using QRVFW::Scene::Manager;

// The album goes back to the scene before it; the others open the menu anew.
struct View::Way {
  Button View::* button;
  const char *label, *scene;
  bool isBackable = false;
  static const Way kAll[];
};
const View::Way View::Way::kAll[] = {{&View::btnDeckFormation, "編成", "DeckEdit"},
                                     {&View::btnStrengthingSynthesis, "強化", "PhotoStrengthen"},
                                     {&View::btnEvolution, "開花", "Evolution"},
                                     {&View::btnCardBox, "フォトＢＯＸ", "PhotoBox"},
                                     {&View::btnCardAlbum, "フォトアルバム", "PhotoAlbum", true}};

// One of the player's, or else any: it shows what is to come.
static platform::Shared<const CardData::SvCardBase> photoThatBlooms(const CardData::List& own) {
  for (auto& photo : own)
    if (photo->evo_max > 0) return photo->base_data;
  for (auto& [id, photo] : Context::data().basedata()->GetCardBaseAll())
    if (!photo->recipe.empty()) return photo;
  return nullptr;
}

void View::awake() {
  for (auto& way : Way::kAll) (this->*way.button)->SetOneLineLabel(way.label);
  showPhotos();
}

// Beside a notch there is less room than the page is wide.
void View::start() {
  float scale = std::min(1.0f, room->width() / page->width());
  page->node().setLocalScale({scale, scale, 1});
}

void View::SetViewInit() {
  for (auto& way : Way::kAll) {
    platform::Callback<> go{this, [&way] {
                              Util::Sound::Player::PlayOk();
                              way.isBackable ? Manager::ChangeScene(way.scene)
                                             : Manager::ChangeSceneNoReturn(way.scene);
                            }};
    (this->*way.button)->SetAct(go);
  }
  btnCardBox->SetBadgeUpdate(isBadgeBox, false);
  btnCardAlbum->SetBadgeUpdate(isBadgeAlbum, false);
}

// The rarest come first; with few photos some are there twice.
void View::showPhotos() const {
  auto show = [](auto& image, const std::string& picture) {
    Util::Loader::Manager::LoadTexture(picture + ".png", "CardMenu", image);
  };
  auto own = CardData::getList();
  PhotoStrengthen::UI::SortByDefault(own);
  for (std::size_t i = 0; i < photos.size() && !own.empty(); ++i)
    show(photos[i], own[i % own.size()]->icon_s());
  if (auto blooming = photoThatBlooms(own))
    for (int stage = 0; auto& image : bloom) show(image, CardData::makeIconS(blooming.get(), stage++));
}

}  // namespace Vexa::Scenes::CardMenu::UI
