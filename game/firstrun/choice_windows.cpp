/*
 * Builds three windows around the first choice: one that asks for agreement, one in which the
 * chosen idol speaks and shows her photo, and one that lists movies. Each Create follows the same
 * path: it makes the window from its prefab, fills the fields, hooks up the buttons and the
 * closing callback, and opens it last, so that everything is in place by then. What the player
 * decides goes back to the caller through the callbacks passed in.
 */
#include "game/firstrun/choice_windows.h"

#include "framework/ui/text_hyphenation.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_ways.h"
#include "game/ui/cards/card_detail.h"
#include "game/ui/cards/card_image.h"

KNOWN(Vexa::Scenes::Tutorial::CharaSelect::CharaDialog::UI::View)
KNOWN(Vexa::Scenes::Tutorial::CharaSelect::CardDialog::UI::View)
KNOWN(Vexa::Scenes::Tutorial::CharaSelect::MvWindow::UI::View)

namespace Vexa::Scenes::Tutorial::CharaSelect {

using Sound = Util::Sound::Player;

namespace {

constexpr Common::UI::BaseWindow::ContentViewBase::Options kOptions{.layer = QRVFW::uGUI::Layer::UI};

// Puts a medium picture of the card under the given node, on the same layer as the windows. The
// picture is handed back so that a caller can add to it, as CardDialog does with the new icon.
platform::Ref<Common::UI::CardImage::View> show(const CardData::Ref& card,
                                                const platform::Ref<platform::Node>& place) {
  using Picture = Common::UI::CardImage::View;
  auto picture =
      QRVFW::uGUI::Manager::Create<Picture>(Picture::MEDIUM, {.root = place, .layer = kOptions.layer});
  picture->SetCardData(card);
  return picture;
}

}  // namespace

platform::Ref<CharaDialog::UI::View> CharaDialog::UI::View::Create(const CardData::Ref& card,
                                                                   const std::string& message,
                                                                   platform::Callback<> agreed,
                                                                   platform::Callback<> closed) {
  auto window =
      CreateBase<View>("アイドル選択", "Prefabs/Scenes/Tutorial/CharaSelect/UI/ui_chara_dialog", kOptions);
  View* self = window.get();
  self->message_text->setText(message);
  show(card, self->card_m_base);
  self->SetButtonDelegate(0, {self, [] { Sound::PlayCancel(); }}, true);
  // Passes false where the cancel button has true: here the handler closes the window itself, once
  // agreed has run.
  self->SetButtonDelegate(1,
                          {self,
                           [self, agreed = std::move(agreed)] {
                             Sound::PlayOk();
                             agreed();
                             self->CloseWindow();
                           }},
                          false);
  self->SetCloseWindowDelegate(std::move(closed));
  self->OpenWindow();
  return window;
}

platform::Ref<CardDialog::UI::View> CardDialog::UI::View::Create(
    const CardData::Ref& card, bool isNew, const ::HttpRequest::Chara::SvCharaBase& chara,
    platform::Callback<> closed) {
  auto window =
      CreateBase<View>("アイドル選択", "Prefabs/Scenes/Tutorial/CharaSelect/UI/ui_card_dialog", kOptions);
  View* self = window.get();
  self->message_text->component<QRVFW::uGUI::TextHyphenation>()->SetText(
      IdolWays::of(chara.alias).when("chosen").text);
  self->name->setText(chara.name);
  self->idol->show(chara.alias);
  // Her nod and her voice wait for the window to open. The alias is copied into the callback,
  // since chara is only a reference and may be gone by then.
  self->SetOpenWindowDelegate({self, [self, alias = chara.alias] {
                                 self->idol->living()->move("nod");
                                 self->idol->say("chosenvoice_" + alias);
                               }});
  show(card, self->card_base)->EnableNewIcon(isNew);
  self->SetButtonDelegate(0, {self, [] { Sound::PlayOk(); }}, true);
  // Only the number is kept for the long press, so the card is looked up afresh at each hold.
  int id = card->base_data->id;
  self->card_button->onLongPress.add({self, [self, id] { self->OpenCardDetail(id); }});
  self->SetCloseWindowDelegate(std::move(closed));
  self->OpenWindow();
  return window;
}

void CardDialog::UI::View::OpenCardDetail(int card) {
  // An earlier detail view is closed and forgotten first, so at most one is held, and an id that
  // finds no card leaves the reference empty.
  if (cardDetailView) cardDetailView->CloseWindow();
  cardDetailView = {};
  // Ids below 1 are not looked up at all; they count as no card.
  auto shown = card >= 1 ? CardData::getByBaseId(card) : nullptr;
  if (shown)
    cardDetailView = CardDetail::hooks().open(
        shown, {.closed = {this, [this] { cardDetailView = {}; }}, .jump_story = true});
}

platform::Ref<MvWindow::UI::View> MvWindow::UI::View::Create(const Gallery::UI::Movies& movies,
                                                             const Gallery::UI::MovieAct& chosen,
                                                             platform::Callback<> closed) {
  auto window = CreateBase<View>("ＭＶ再生", "Prefabs/Scenes/Tutorial/CharaSelect/UI/ui_mv_window", kOptions);
  View* self = window.get();
  self->mv_list.Setup({.listBase = self->mv_scroll->content()}, movies, chosen);
  self->SetButton(0, "閉じる", BUTTON_COLOR::White, {self, [] { Sound::PlayCancel(); }}, true);
  self->SetCloseWindowDelegate(std::move(closed));
  self->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Tutorial::CharaSelect
