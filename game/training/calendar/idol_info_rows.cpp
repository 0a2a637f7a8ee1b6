/*
 * Fills the parts that the idol window is built from: the icons of the mini-game, an idol's row of
 * photos, and a window that lists possible guests. Gaps in the data are drawn, not reported: a
 * place without a photo gets an empty frame, and one that the user has not reached gets a lock. A
 * click on a photo opens its details, and an earlier detail window is closed first.
 */
#include "game/training/calendar/idol_info_rows.h"

#include "game/api/records/minigame_master.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/idols/idol_icon.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Training::Calendar::Menu::IdolInfo::AdvCharaInfoTitle)
KNOWN(Vexa::Scenes::Training::Calendar::Menu::IdolInfo::PhotoList)
KNOWN(Vexa::Scenes::Training::Calendar::Menu::IdolInfo::ShiftCharaView)

namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo {

using platform::Ref;
using QRVFW::uGUI::Manager;
using Vexa::Common::UI::IdolIconItem;
namespace CardImage = Vexa::Common::UI::CardImage;

// ---------------------------------------------------------------- the mini-game

void AdvCharaInfoTitle::setIconType(const Ref<Vexa::Common::UI::SpriteManager>& sprites,
                                    const ::HttpRequest::Minigame::SvMinigameTypeBase& type) {
  // Kinds count from 1 and nodes from 0: type 2 shows titleIconObj[1] and hides the others.
  for (std::size_t i = 0; i < titleIconObj.size(); ++i)
    titleIconObj[i]->setActive(type.type == static_cast<int>(i) + 1);
  std::size_t place = 0;
  // Entry 0 of para is skipped. The images fill from the front without gaps: if entries 2 and 3
  // are set, parameter 2 takes iconBase[0] and parameter 3 takes iconBase[1]. Parameters beyond
  // the last image are dropped.
  for (std::size_t number = 1; number < type.para.size() && place < iconBase.size(); ++number)
    if (type.para[number])
      iconBase[place++]->setSprite(sprites->GetSprite(platform::format("ui_icon_parameter{0:00}", number)));
}

void AdvCharaInfoTitle::setSubParam(const ::HttpRequest::Minigame::SvMinigameBase& game) {
  auto sprite = sprManager->GetSprite(platform::format("ui_icon_txt_parameter{0:00}", game.plus_param));
  // A plus_param without a sprite hides the whole block.
  subParamRoot->setActive(sprite != nullptr);
  if (sprite) subParamImage->setSprite(sprite);
}

// ---------------------------------------------------------------- the photos

void PhotoList::charaSet(const ::HttpRequest::Adv::SvAdvChara& idol, bool allowJumpStory) {
  if (auto icon = IdolIconItem::Create(charaRoot)) {
    // Needs at least one entry in chara; View::idols() filters out idols that have none.
    icon->SetIdolData(idol.chara[0]);
    icon->setArrowImage({});
    icon->SetActiveDeck(false);
  }
  auto& user = Context::data().userdata().userData;
  // With deck_card 3 and two cards, places 0 and 1 show photos, place 2 an empty frame, and 3 and
  // 4 locks, whose levels are looked up as 4 and 5. Without user data no place is locked.
  const int open = user ? user->deck_card : DECK_CARD_NUM;
  for (int i = 0; i < DECK_CARD_NUM; ++i) {
    if (i < open) {
      addPhoto(i < static_cast<int>(idol.card.size()) ? idol.card[i] : 0, allowJumpStory);
    } else if (auto lock = Manager::Create<CardImage::ViewLock>("Prefabs/UI/Common/card_s_lock_ui",
                                                                {.root = cardRoot})) {
      lock->setUnlockText(Context::data().basedata()->getOpenLvDeckCard(i + 1));
    }
  }
}

void PhotoList::addPhoto(int cardId, bool allowJumpStory) {
  auto view = Manager::Create<CardImage::View>(CardImage::View::SMALL, {.root = cardRoot});
  auto card = cardId > 0 ? CardData::getByBaseId(cardId) : nullptr;
  if (!view) return;
  // An id of 0 and an id that the card data does not know both end here, in an empty frame that
  // has no button.
  if (!card) return view->enableNoPhotoFrame();
  view->SetCardData(card);
  view->node().add<platform::Button>()->onClick().add(
      {this, [this, cardId, allowJumpStory] { OnLongPressPhoto(cardId, allowJumpStory); }});
}

void PhotoList::OnLongPressPhoto(int cardId, bool allowJumpStory) {
  // Taken out of the member before closing, since the window's own closed callback empties that
  // member.
  if (auto open = std::exchange(cardDetailView, {})) open->CloseWindow();
  Util::Sound::Player::PlayOk();
  cardDetailView = CardDetail::hooks().open(
      CardData::getByBaseId(cardId),
      {.closed = {this, [this] { cardDetailView = {}; }}, .jump_story = allowJumpStory});
}

// ---------------------------------------------------------------- guests

Ref<ShiftCharaView> ShiftCharaView::Create(const char* path, const ::HttpRequest::Array<int>& idols,
                                           platform::Callback<> closed) {
  constexpr int kInLine = 6;
  auto window = CreateBase<ShiftCharaView>("招待できるゲストメンバー", path, {});
  if (!window) return {};
  window->SetButton(0, "閉じる", BUTTON_COLOR::White,
                    platform::Callback<>::always([] { Util::Sound::Player::PlayCancel(); }), true);
  Ref<platform::Node> line;
  for (int i = 0; int id : idols) {
    // A new line starts before icons 0, 6, 12 and so on: 8 idols make lines of 6 and 2. An icon
    // that could not be made still counts towards its line.
    if (i++ % kInLine == 0) {
      line = platform::Node::copy(window->iconHangCell, window->contentRoot);
      line->setActive(true);
    }
    auto icon = IdolIconItem::Create(line);
    if (!icon) continue;
    icon->SetIdolData(id);
    icon->SetActiveDeck(false);
  }
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

}  // namespace Vexa::Scenes::Training::Calendar::Menu::IdolInfo
