/*
 * Lets the player change the five favourite photos and their title. A tap on a place opens the
 * card list, and the chosen card is put into the profile and drawn at once, then sent; if the
 * server refuses, the old photos come back. The title goes the other way round and is stored only
 * when the server has agreed. Both go through sendPhotos, which sends the title and all five
 * photos together.
 */
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/menu/profile/profile_scene.h"
#include "game/ui/cards/card_detail.h"

// The five photos that the player likes best.

namespace Vexa::Scenes::UserProf {

using Sound = Util::Sound::Player;

void Scene::bindPhotos() {
  view_->onClickBaseCard = {this, [this](int place) { openPhotoList(place); }};
  view_->onLongBaseCard = {this, [this](int place) { openPhotoDetail(place); }};
  view_->onEditPhotoTitle = {this, [this](const std::string& title) { editPhotoTitle(title); }};
}

void Scene::openPhotoList(int place) {
  using List = Common::UI::CardWindow::View;
  Sound::PlayOk();
  if (view_card_list_) view_card_list_->Dispose();
  // Kept for choosePhoto, which runs later and only hears which card was tapped.
  _select_card_base = place;
  view_card_list_ =
      List::Create("フォト選択", CardData::getList(), {this, [this] { view_card_list_ = nullptr; }});
  view_card_list_->onClickCard = {this,
                                  [this](int card) { choosePhoto(view_card_list_->GetCardData(card)); }};
  view_card_list_->SetLongPressCardDetail({}, true, {});
  auto& photos = resUserProfile->select_card;
  // All five are marked as taken, but the frame goes only to the one that is being replaced.
  for (auto& photo : photos) view_card_list_->setIsSelected(photo->base_id, true);
  view_card_list_->setEnableSelectFrame(photos[place]->base_id);
  view_card_list_->setUpScroll();
}

// One that hangs elsewhere changes places with the old one.
void Scene::choosePhoto(const CardData::Ref& card) {
  // Works on the records in the profile themselves, which the screen is drawn from. If places 0 to
  // 2 hold 10, 20 and 30 and the player picks 30 for place 0, place 2 gets 10 and place 0 gets 30,
  // so no photo hangs twice.
  auto& photos = resUserProfile->select_card;
  auto& chosen = *photos[_select_card_base];
  int id = card->base_data->id;
  // The photo that hangs there already changes nothing and needs no request; the list just closes.
  if (chosen.base_id != id) {
    // Copies of the records, not of the pointers: the swap below writes through the pointers and
    // would change the saved state too.
    std::vector<::HttpRequest::User::SvSelectCard> before;
    for (auto& photo : photos) before.push_back(*photo);
    auto other = std::ranges::find(photos, id, [](auto& photo) { return photo->base_id; });
    if (other != photos.end()) {
      **other = chosen;
      redraw(static_cast<int>(other - photos.begin()));
    }
    // Only after the other place has taken over the old photo, which this overwrites.
    chosen = {id, card->data->evo};
    redraw(_select_card_base);
    sendPhotos(resUserProfile->select_card_title, true,
               {this, [this, before](bool agreed) {
                  if (agreed) return;
                  for (int place = 0; place < View::kPhotos; ++place) {
                    auto& shown = *resUserProfile->select_card[place];
                    // Puts the old record back and compares it with the one it replaces, so only
                    // the places that had changed are drawn again.
                    if (std::exchange(shown, before[place]).base_id != before[place].base_id) redraw(place);
                  }
                }});
  }
  // Doesn't wait for the reply; a refusal is undone on the screen behind.
  view_card_list_->CloseWindow();
}

void Scene::redraw(int place) {
  // A place without a known card keeps the picture it has.
  if (auto card = CardData::getByBaseId(resUserProfile->select_card[place]->base_id))
    view_->SetSelectCardUserProf(place, card);
}

void Scene::openPhotoDetail(int place) {
  Sound::PlayOk();
  if (view_card_detail_) std::exchange(view_card_detail_, nullptr)->Dispose();
  auto card = CardData::getByBaseId(resUserProfile->select_card[place]->base_id);
  if (!card) return;
  // The detail window can change how the card looks; the place then shows it the same way.
  auto redrawn = [this, place](const CardData::Ref& changed) {
    view_->SetSelectCardUserProf(place, changed);
  };
  view_card_detail_ =
      CardDetail::hooks().open(card, {.closed = {this, [this] { view_card_detail_ = nullptr; }},
                                      .jump_story = true,
                                      .change_disp = {this, redrawn}});
}

void Scene::editPhotoTitle(const std::string& title) {
  if (title == resUserProfile->select_card_title) return;
  sendPhotos(title, false, {this, [this, title](bool agreed) {
                              // The profile still holds the old title here, so only the text on
                              // the screen has to go back.
                              if (!agreed) return view_->RestoreSelectCardTitle();
                              resUserProfile->select_card_title = title;
                              view_->SetSelectCardTitle(title);
                            }});
}

void Scene::sendPhotos(const std::string& title, bool retry, platform::Callback<bool> finished) {
  // Reads five records without a check. Prof_Init has made sure that they exist.
  auto& p = resUserProfile->select_card;
  Connection::Http::Request(::HttpRequest::User::CardSelectExecRequest::Create(
                                title, p[0]->base_id, p[0]->evo, p[1]->base_id, p[1]->evo, p[2]->base_id,
                                p[2]->evo, p[3]->base_id, p[3]->evo, p[4]->base_id, p[4]->evo),
                            {this, [finished](auto& reply, int, auto&) { finished(reply != nullptr); }},
                            retry);
}

}  // namespace Vexa::Scenes::UserProf
