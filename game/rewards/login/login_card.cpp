/*
 * Leads a login card from its entry to its close. start arms the button but keeps it locked, and
 * update triggers the entry animation once the card is ready; when that ends, entered takes over.
 * allowTap unlocks the button, and a tap plays the way out, clears the group and tells the caller.
 * Picture cards add a top image and a stamp whose end can lead to the reward.
 */
#include "game/rewards/login/login_card.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/items/item_icon.h"

namespace Vexa::Common::UI::LoginBonus {

using Animation::EventReceiver;
using platform::Animator;
using platform::Callback;
using platform::Ref;
using Manager = QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- coming and going

void LoginCard::start(const char* group, Closed closed) {
  tap_button->onClick().add({this, [this, group, closed] {
                               Sounds::PlayOk();
                               Out(group, closed);
                             }});
  // Stays locked until allowTap, so the card can't be tapped away while it is still coming in.
  tap_button->setInteractable(false);
  tap_hint->setActive(false);
  isStarted_ = true;
}

void LoginCard::update() {
  // hasEntered_ lets the entry start just once, although update keeps being called.
  if (hasEntered_ || !isStarted_ || !isReady()) return;
  hasEntered_ = true;
  // Set before the trigger, so the end of the animation finds its handler.
  root_anim_event->onEnd = {this, [this](int) {
                              root_anim_event->onEnd = nullptr;
                              entered();
                            }};
  root_anim->setTrigger("entry");
}

void LoginCard::allowTap() {
  tap_button->setInteractable(true);
  tap_hint->setActive(true);
}

void LoginCard::Out(const char* group, const Closed& closed) {
  // Locked again at once, so a second tap can't start the way out twice.
  tap_button->setInteractable(false);
  root_anim_event->onEnd = {this, [this, group, closed](int) {
                              root_anim_event->onEnd = nullptr;
                              // Cleared before the caller is told, so anything it opens next in
                              // this group isn't swept away.
                              Manager::ClearGroup(group);
                              closed();
                            }};
  root_anim->setTrigger("out");
}

void LoginCard::destroy() {
  // A prize window that is still open goes together with the card.
  if (get_view) get_view->Dispose();
}

// ---------------------------------------------------------------- prizes

Ref<platform::Node> LoginCard::addIcon(const Ref<Node>& place, const Prize& prize) {
  // Without a place or a prize there is no icon, and callers get an empty reference to check for.
  if (!place || !prize) return {};
  auto icon = Manager::Create<Item::ItemIconView>(Item::ItemIconView::ITEMICON_PATH, {.root = place});
  icon->SetPrize(prize, true, false);
  // However small the icon is here, one can read how many there are. The number grows about its middle, or it
  // would hide the prize.
  float size = place->localScale().x;
  auto number = icon->node().find("root/base/base_value_01");
  // At a place scaled to 0.5 the number is scaled by 2. If it is 20 high it grows by 20 * (2 - 1)
  // = 20, and moving it by half of that, 10, keeps its upper edge where it was.
  number->setLocalScale({1 / size, 1 / size, 1});
  float grown = number->rect()->sizeDelta().y * (1 / size - 1);
  number->rect()->setAnchoredPosition(number->rect()->anchoredPosition() - platform::Vec2(0, grown / 2));
  return &icon->node();
}

void LoginCard::showReward(const Prize& prize, Closed closed) {
  // With nothing to show, the callback runs at once, so the steps after the window still follow.
  if (!prize) return closed();
  get_view = Item::View::Create("報酬獲得", prize,
                                {this,
                                 [this, closed] {
                                   // Emptied before the callback, which may open another window.
                                   get_view = {};
                                   closed();
                                 }},
                                true, true);
  get_view->SetItemText({}, "上記を獲得しました。\n※プレゼントBOXへ送られます。");
}

// ---------------------------------------------------------------- pictures and stamps

void PictureCard::loadTopImage(const std::string& file) {
  using Loader = Util::Loader::Manager;
  top_image->node().setActive(false);
  // An empty name, a failed load and a loaded picture all set is_initialized, so a missing picture
  // leaves the image hidden but doesn't hold up the card.
  Callback<> skip(this, [this] { is_initialized = true; });
  Callback<Loader::Picture> show(this, [this](const Loader::Picture& picture) {
    top_image->node().setActive(picture != nullptr);
    is_initialized = true;
  });
  if (file.empty()) return skip();
  Loader::LoadTexture(file + ".png", LoadGroupName, top_image, show, skip);
}

Ref<Animator> PictureCard::place(const char* path, const Ref<Node>& cell) {
  return Manager::Create<Animator>(path, {.root = cell});
}

void PictureCard::placeTodaysStamp(const Ref<Node>& cell, Callback<> stamped) {
  constexpr int kHits = 2;
  // Kept because entered tells by it whether there is a stamp to play.
  get_anim = place(kStamp, cell);
  auto events = EventReceiver::Of(get_anim);
  events->onEvent = {this, [](int id) {
                       if (id == kHits) Sounds::Play(Vexa::Sound::SE::SE_00_0032);
                     }};
  // The stamp's end, not its placing, calls back, so the reward waits until the player has seen it
  // land.
  events->onEnd = {this, [stamped](int) { stamped(); }};
}

// With a stamp, its animation starts now and the reward follows through the callback given to
// placeTodaysStamp; without one, the reward is shown at once.
void PictureCard::entered() { get_anim ? get_anim->setTrigger("entry") : showTodaysReward(); }

}  // namespace Vexa::Common::UI::LoginBonus
