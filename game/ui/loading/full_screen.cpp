/*
 * Picks the loading tips and shows them, with one picture that comes with the first. The short
 * SetStatus lets choose find a tip and passes it to the long one, which changes the words each
 * time but leaves the picture alone once _bg_loaded is set. That flag is also set when a picture
 * fails or there is none, so whoever waits for IsInitialized isn't stuck. Taps arrive in update
 * and ask for the next card tip.
 */
#include "game/ui/loading/full_screen.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/adv_text_util.h"
#include "game/data/base_data_manager.h"
#include "game/data/card_data.h"
#include "game/data/context.h"
#include "platform/input/input.h"
#include "platform/values/random.h"

KNOWN(Vexa::Common::UI::DownloadFull::View)

namespace Vexa::Common::UI::DownloadFull {

using Util::Loader::Manager;

// The one on the home screen, else any of the player's.
static std::string someCard() {
  if (auto card = CardData::getByBaseId(View::homeCard())) return card->icon_m();
  auto cards = CardData::getList();
  return cards.empty() ? std::string()
                       : cards[platform::Random::range(0, static_cast<int>(cards.size()))]->icon_m();
}

void View::awake() {
  obj_bg->setActive(false);
  obj_card->setActive(false);
  SimpleAnimView::awake();
}

void View::update() {
  // Only tips about cards turn on a tap, and not while the loader reports an error.
  if (dispMessage && dispMessage->type == kCardTip && platform::Input::pointerDown() &&
      !Manager::isLoadError())
    SetStatus(kCardTip);
}

// Works on a copy of the list, dropping tips above the player's level, where a missing player
// counts as level 1, and then those of other types. Returns nothing if none is left.
View::Tip View::choose(int loadingType) const {
  auto tips = Context::data().basedata()->GetLoadingMessageDataList();
  auto& user = Context::data().userdata().userData;
  std::erase_if(tips, [&](auto& tip) {
    if (tip->rank > (user ? user->lv : 1)) return true;
    bool random = loadingType == -1 && !dispMessage;
    return random ? tip->type != kCardTip && tip->type != kBackgroundTip : tip->type != loadingType;
  });
  if (tips.empty()) return {};
  if (!dispMessage) return tips[platform::Random::range(0, static_cast<int>(tips.size()))];
  // By id, and from the last one to the first.
  auto byId = [](auto& tip) { return tip->id; };
  std::ranges::stable_sort(tips, {}, byId);
  // The first id above the shown one: with tips 3 and 5, 3 leads to 5, and 5 finds the end and
  // goes back to 3. A lone tip follows itself.
  auto next = std::ranges::upper_bound(tips, dispMessage->id, {}, byId);
  return next == tips.end() ? tips.front() : *next;
}

void View::SetStatus(int loadingType) {
  Tip tip = choose(loadingType);
  if (!tip) {
    // The old tip stays on screen, so the tap mark has to go by that one.
    tipsTapIcon->setActive(dispMessage && dispMessage->type == kCardTip);
    _bg_loaded = true;  // the download goes on without one
    return;
  }
  dispMessage = tip;
  tipsTapIcon->setActive(tip->type == kCardTip);
  // The file is a background for one type and a card for the others. A player's card fills in for
  // a missing file only while a picture is still wanted.
  if (tip->type == kBackgroundTip)
    SetStatus(tip->title, tip->message, tip->file, {});
  else
    SetStatus(tip->title, tip->message, {}, _bg_loaded || !tip->file.empty() ? tip->file : someCard());
}

void View::SetText(const std::string& title, const std::string& text) {
  tips_title->setText(title);
  tips_text->SetText(AdvTextUtil::ReplaceLineBreak(text));
}

void View::SetStatus(const std::string& title, const std::string& text, const std::string& bg_file,
                     const std::string& card_file) {
  SetText(title, text);
  if (_bg_loaded) return;
  // If both files are given, the background wins.
  obj_bg->setActive(!bg_file.empty());
  obj_card->setActive(bg_file.empty() && !card_file.empty());
  if (!bg_file.empty())
    showBackground(bg_file);
  else if (!card_file.empty())
    showCard(card_file);
  else
    _bg_loaded = true;
}

void View::showCard(const std::string& file) {
  // Hidden while the texture is on its way, so no empty picture shows in the frame.
  image_card->setEnabled(false);
  Manager::LoadTexture(file + ".png", "CardImage", image_card, {this, [this](auto&&) { _bg_loaded = true; }},
                       {this, [this] {
                          // A card that can't be had takes its frame with it, and the tip stands
                          // alone.
                          obj_card->setActive(false);
                          _bg_loaded = true;
                        }});
}

void View::showBackground(const std::string& file) {
  auto show = [this](const Util::Loader::Entry& entry) {
    // Set before the prefab is looked at: even if the entry holds no node, the wait is over.
    _bg_loaded = true;
    if (auto original = Manager::Store::LoadAsset<platform::Node>(entry))
      QRVFW::uGUI::Manager::Create(original, {.root = obj_bg});
  };
  Manager::Load(file + ".prefab", {}, {this, show}, {this, [this] { _bg_loaded = true; }});
}

}  // namespace Vexa::Common::UI::DownloadFull
