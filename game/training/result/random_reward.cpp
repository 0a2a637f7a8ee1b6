/*
 * Shows a treasure chest for the rank, opens it and presents the prize. Setup fills the texts and
 * pictures and must come before Entry, which plays the opening and lets a tap skip it. Both ways
 * lead to EntryNext, which picks one of three courses: an exchanged prize, new special appeals, or
 * just the OK button. The appeals are taken from a queue by update(), one window at a time. Each
 * course ends in leave(), which plays the way out and then tells the owner.
 */
#include "game/training/result/random_reward.h"

#include "framework/http/define_game.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/lesson/play_once.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/training/result/prizes.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/parts/amount.h"
#include "game/ui/skills/appeal_icon.h"

KNOWN(Vexa::Scenes::Training::ChapterResult::RandomRewardView)

namespace Vexa::Scenes::Training::ChapterResult {

using Drama::Lesson::PlayOnce;
using platform::Callback;
using platform::Ref;
using GameDef = QRVFW::Server::GameDef;
using Icon = Vexa::Common::UI::Item::ItemIconView;
using Loader = Util::Loader::Manager;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

Ref<RandomRewardView> RandomRewardView::Create() {
  return Manager::Create<RandomRewardView>("Prefabs/UI/Common/ui_get_special_appeal");
}

void RandomRewardView::destroy() {
  // The mask may still be up if the view is removed during its entry.
  deleteMask();
  if (skillGetBgView) skillGetBgView->node().remove();
}

std::string RandomRewardView::GetRankString(int rank) {
  constexpr std::string_view kRanks = "DCBAS";
  // Ranks 1 to 5 pick D, C, B, A and S, so 3 gives "Bランク". Anything else gets the word without a
  // letter.
  bool isRank = rank >= 1 && rank <= static_cast<int>(kRanks.size());
  return (isRank ? std::string(1, kRanks[static_cast<std::size_t>(rank - 1)]) : "") + "ランク";
}

std::string RandomRewardView::GetRankPresentImageName(int rank) {
  // Ranks 1 and 2 share the plainest chest, as does a rank out of range.
  char treasure = rank == 5 ? 's' : rank == 4 ? 'a' : rank == 3 ? 'b' : 'c';
  return platform::format("img_adv_icon_treasure_{0}.png", std::string(1, treasure));
}

// ---------------------------------------------------------------- what it shows

void RandomRewardView::Setup(int rank, const Pack& reward, int chapter) {
  titleText->setText(GetRankString(rank) + "　ランダム報酬");
  rewardPack = reward;
  chapter_base = Context::data().basedata()->GetChapterData(chapter);
  presentRawImage->setEnabled(false);
  // The name is kept as well, because open() derives the second picture from it.
  Loader::LoadTexture(presentPicture = GetRankPresentImageName(rank), {}, presentRawImage);
  // Either prize stays null when the pack has none of its kind, and EntryNext chooses its course
  // by that.
  if (auto prize = DrawnPrize(*reward)) SetItem(itemGet, getPrize = std::make_shared<PrizeData>(prize));
  if (auto prize = ExchangedPrize(*reward))
    SetItem(itemChange, changePrize = std::make_shared<PrizeData>(prize));
  showPossible(rank);
}

// The chest bursts open, and stays so.
void RandomRewardView::open() {
  // Works on a copy, so that a second call gives the same name: "img_adv_icon_treasure_s.png"
  // becomes "img_adv_icon_treasure_s_open.png" each time.
  std::string picture = presentPicture;
  Loader::LoadTexture(picture.insert(picture.rfind('.'), "_open"), {}, presentRawImage);
}

void RandomRewardView::SetItem(const NodeRef& block, const PrizeRef& prize) {
  bool isAppeal = prize->type() == GameDef::PRIZE_TYPE_LINKSKILL;
  auto picture = block->find("root/base/icon");
  auto number = block->find("root/base/base_value");
  picture->setActive(!isAppeal);
  // A single item goes without a number; it appears from two on.
  number->setActive(!isAppeal && prize->num() > 1);
  if (isAppeal) {
    Vexa::Common::UI::SpAppealIcon::Create(prize->id(), block->find("root/base/null_sp_appeal"));
  } else {
    auto image = picture->component<platform::RawImage>();
    image->setEnabled(false);
    Loader::LoadTexture(prize->icon_s() + ".png", {}, image);
    number->find("txt_value")->component<platform::Text>()->setText("x" + amount(prize->num()));
  }
  block->find("root/base/txt_desc")->component<platform::Text>()->setText(prize->name());
}

void RandomRewardView::showPossible(int rank) {
  if (!chapter_base) return;
  auto& chapter = *chapter_base;
  // The place in the list is the rank: 2 is c_prize and 5 is s_prize. Ranks 0 and 1 have nothing
  // to offer, and a rank out of range is treated as 0, so the whole block is hidden.
  const ::HttpRequest::Records<::HttpRequest::Util::SvPrize> kNone,
      *lists[] = {&kNone, &kNone, &chapter.c_prize, &chapter.b_prize, &chapter.a_prize, &chapter.s_prize};
  auto& possible = *lists[rank >= 0 && rank < static_cast<int>(std::size(lists)) ? rank : 0];
  itemRank->setActive(!possible.empty());
  auto place = itemRank->find("null_item");
  for (auto& prize : possible) {
    if (!prize) continue;
    if (prize->type == GameDef::PRIZE_TYPE_LINKSKILL) {
      Vexa::Common::UI::SpAppealIcon::Create(prize->id, place);
    } else if (auto icon = Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = place})) {
      icon->OnSetLoadAssetTexture(PrizeData(prize).icon_s());
      icon->OnSetHaveNum(prize->num);
      icon->OnSetActiveBottomHaveNum(false, 0, 0, false);
    }
  }
}

// ---------------------------------------------------------------- its course

void RandomRewardView::Entry(Callback<> closed) {
  onClosed = std::move(closed);
  auto receiver = Vexa::Common::Animation::EventReceiver::Of(animator);
  receiver->onEvent = {this, [this](int event) {
                         constexpr int kBursts = 1;
                         Sound::Play(Vexa::Sound::SE::SE_00_0052);
                         // Each event of the animation sounds, but only this one changes the
                         // picture.
                         if (event == kBursts) open();
                       }};
  PlayOnce(animator, "entry", {this, [this] {
                                 // The entry has ended by itself, so a late tap must not run
                                 // EntryNext a second time.
                                 if (_mask) _mask->tapEvent = nullptr;
                                 EntryNext();
                               }});
  setSkipAction({this, [this, receiver] {
                   receiver->Clean();
                   animator->setTrigger("skip");
                   // The tap may come before the burst event has swapped the picture.
                   open();
                   EntryNext();
                 }});
}

void RandomRewardView::EntryNext() {
  // An exchange goes first: even if the drawn prize was an appeal, no appeal screen follows.
  if (changePrize) return PlayOnce(animator, "change", {this, [this] { SetOKButton(); }});
  if (getPrize && getPrize->type() == GameDef::PRIZE_TYPE_LINKSKILL)
    for (auto& get : rewardPack->link_skill)
      if (get && get->skill) _linkskill_list.push_back(get);
  // The flag starts the queue in update(). With nothing to announce the OK button has to come now,
  // or the player would have no way out.
  _linkskill = !_linkskill_list.empty();
  if (!_linkskill) SetOKButton();
}

void RandomRewardView::SetOKButton() {
  deleteMask();
  using ButtonView = Vexa::Common::UI::CommonButton::ButtonView;
  auto button = Manager::Create<ButtonView>("Prefabs/UI/Common/ui_btn_main_blue", {.root = nullButton});
  // Without a button nobody could close the view, so it leaves by itself and the owner still hears
  // of it.
  if (!button) return leave();
  button->Setup("OK", {this, [this, button] {
                         // A second tap would start the way out again.
                         button->button()->setInteractable(false);
                         Sound::PlayOk();
                         leave();
                       }});
}

void RandomRewardView::leave() {
  PlayOnce(animator, "out", {this, [this] { std::exchange(onClosed, nullptr)(); }});
}

// One after the other, each on a screen of its own.
void RandomRewardView::UpdateSpAppealGet() {
  if (!_linkskill) return;
  // Lowered at once, since this runs on every update; the window raises it again when it is done.
  // With two appeals the flag goes up three times: for the first, for the second, and for the
  // empty queue, which leaves.
  _linkskill = false;
  if (_linkskill_list.empty()) return leave();
  if (!skillGetBgView) skillGetBgView = Vexa::Common::UI::SystemBG::View::CreateSimple({});
  auto get = _linkskill_list.front();
  _linkskill_list.pop_front();
  auto window = Drama::UI::SkillAppealGet::View::Create(get, chapter_base ? chapter_base->name : "",
                                                        {this, [this] { _linkskill = true; }});
  window ? window->Play() : leave();
}

// ---------------------------------------------------------------- taps

void RandomRewardView::setSkipAction(Callback<> act) {
  // A mask that is already up is kept and only gets the new action.
  if (!_mask) _mask = Calendar::UI::MaskView::Create();
  if (_mask)
    _mask->tapEvent = {this, [this, act = std::move(act)] {
                         Sound::PlayOk();
                         act();
                         deleteMask();
                       }};
}

void RandomRewardView::deleteMask() {
  // The member is cleared before the mask goes, so repeated calls do no harm. A skip needs that:
  // its action may reach SetOKButton, which removes the mask before the tap handler does.
  if (_mask) std::exchange(_mask, nullptr)->Destroy();
}

}  // namespace Vexa::Scenes::Training::ChapterResult
