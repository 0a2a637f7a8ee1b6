/*
 * Plays the weekly sheet on which two idols speak and the day's prize is told. Create fills the
 * sheet, arms its button and marks it initialized; from then on update waits for pictures, voices
 * and idols before the base starts the entry animation. After that the animation leads, and its
 * numbered events reach Event, which starts the voices, swaps in next week's prizes and opens the
 * windows. A newly reached record is told before today's reward.
 */
#include "game/rewards/login/daily_sheet.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/chara_data.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Common::UI::LoginBonus::Regular::View)

namespace Vexa::Common::UI::LoginBonus::Regular {

using platform::Ref;
using Loader = Util::Loader::Manager;
using Sounds = Util::Sound::Player;
using Vexa::Sound::SE;
using Voice = QRVFW::CRI::Sound::Voice::Player;

namespace {

constexpr int kWeek = 7;
constexpr float kPatience = 3;  // seconds that the sheet waits for the idols to come to life

// What the sheet's animation asks for.
enum Ask { kVoices = 1, kStamp = 2, kNextWeek = 3, kTurn = 4, kRecord = 5, kReward = 10, kRing = 20 };

}  // namespace

Ref<View> View::Create(const Card& card, const Background& background, int recode_id, int recode_num,
                       const SvPrize& recode_prize, const std::string& loadGroup, Closed closed) {
  auto view = make<View>(loadGroup);
  // The caller is told that the card is closed even when it couldn't be made, so whatever waits
  // for it goes on.
  if (!view) return closed(), nullptr;
  view->Setup(*card, background ? *background : ::HttpRequest::Home::SvBackground());
  view->SetupRecord(recode_id, recode_num, recode_prize);
  view->start(GroupName, std::move(closed));
  // Set last, because update does nothing until then and so can't start a sheet that is half
  // filled.
  view->is_initialized = true;
  return view;
}

// ---------------------------------------------------------------- what it shows

void View::Setup(const ::HttpRequest::Home::SvAddLoginBonus& card,
                 const ::HttpRequest::Home::SvBackground& background) {
  // Filled before the first invite: the voice callbacks keep references to these entries, which
  // stay where they are in the array.
  hosts_ = {Host{living_l, chara_l}, Host{living_r, chara_r}};
  invite(hosts_[0], background.chara_id1, background.file1, chara_l_bg, chara_l_color, chara_l_color2);
  invite(hosts_[1], background.chara_id2, background.file2, chara_r_bg, chara_r_color, chara_r_color2);

  prize_now_objs = addIcons(card.detail_list);
  // Should several entries carry today's day, the last one counts.
  for (auto& entry : card.detail_list)
    if (entry && entry->day == card.today) today_prize = prizeOf(entry->prize);
  // Only the seventh day turns to a new week. The new icons share their places with the old ones,
  // so they stay hidden until kNextWeek swaps them.
  if (card.today == kWeek) prize_next_objs = addIcons(card.next_detail_list);
  for (auto& icon : prize_next_objs) icon->setActive(false);

  root_anim->setInteger("count_day", card.today);
  root_anim_event->onEvent = {this, [this](int id) { Event(id); }};
}

void View::SetupRecord(int id, int num, const SvPrize& prize) {
  reward_prize = id >= 1 ? prizeOf(prize) : nullptr;
  reward_base->setActive(reward_prize != nullptr);
  addIcon(null_reward_item, reward_prize);
  reward_day->setText(std::to_string(num));
  // With num 5 the record's icon and the number are shown, but reward_prize is cleared and kRecord
  // opens no window. With num 0 the prize is kept and its window comes first.
  if (num != 0) reward_prize = nullptr;  // there is nothing to announce yet
  root_anim->setInteger("totalreward_get", reward_prize ? 1 : 0);
}

// Days count from 1 and places from 0, so day 3 goes to null_daily_item[2]. Days without a place
// and entries without an icon are left out.
View::Nodes View::addIcons(const Days& days) const {
  Nodes icons;
  for (auto& entry : days)
    if (entry && entry->day >= 1 && entry->day <= static_cast<int>(null_daily_item.size()))
      if (auto icon = addIcon(null_daily_item[entry->day - 1], prizeOf(entry->prize))) icons.push_back(icon);
  return icons;
}

// ---------------------------------------------------------------- the two idols

// An idol whom this version doesn't know leaves her side empty.
void View::invite(Host& host, int idol, const std::string& voice, const Picture& behind, const Nodes& colors,
                  const Nodes& colors2) {
  constexpr int kCostume = 1, kFace = 0;
  auto chara = CharaData::getByCharaId(idol);
  int unit = chara ? chara->base_data->unit_id : 0;
  // Unit 2 switches on entry 1 of both lists. An unknown idol has unit 0, which matches no entry.
  for (auto* objects : {&colors, &colors2})
    for (int i = 0; i < static_cast<int>(objects->size()); ++i) (*objects)[i]->setActive(unit == i + 1);
  prepareVoice(host, voice);
  if (!chara) return;

  std::string file = chara->imageL(kCostume, kFace);
  if (file.empty()) file = chara->imageL();
  // Raised before the load begins, so a callback that runs at once finds its own count. Success
  // and failure both lower it, or isReady would hold the sheet back for good.
  ++load_count;
  Loader::LoadTexture(file + ".png", LoadGroupName, host.picture,
                      {this,
                       [this, behind](const auto& picture) {
                         behind->setTexture(picture);
                         behind->setEnabled(picture != nullptr);
                         --load_count;
                       }},
                      {this, [this] { --load_count; }});
  host.living->show(chara->base_data->alias);
  host.living->setExpression("smile");
}

void View::prepareVoice(Host& host, const std::string& file) {
  if (file.empty()) return;
  // Both parts must be in the store. If one is missing, host.voice stays empty and speak passes
  // this idol over.
  for (const char* part : {".acb", ".awb"})
    if (!Loader::Store::GetData(file + part)) return platform::Log::info("can't find voice data:" + file);
  ++load_count;
  Loader::DownloadSound(file,
                        {this,
                         [this, &host, file] {
                           // Set only once the sound has arrived, so a voice that isn't empty is
                           // one that can be played.
                           host.voice = file;
                           --load_count;
                         }},
                        {this, [this] { --load_count; }});
}

// A side without an idol counts as there. The patience covers only the idols: loads that are still
// counted in load_count hold the sheet back however long it has waited.
bool View::isReady() const {
  auto isThere = [](const Host& host) { return host.living->idol().empty() || host.living->isLoaded(); };
  return LoginCard::isReady() && load_count <= 0 &&
         (std::ranges::all_of(hosts_, isThere) || waited_ > kPatience);
}

void View::update() {
  if (!is_initialized) return;
  waited_ += platform::Clock::delta();
  LoginCard::update();
  // The flat picture stands in for the idol and goes once she herself has loaded.
  for (auto& host : hosts_)
    if (host.living->isLoaded()) host.picture->node().setActive(false);
  bool speaks = voice_id >= 0 && Voice::IsPlaying(voice_id);
  // Comes before the second idol's turn: moveLips closes the first one's mouth and clears
  // speaker_, which speak then sets anew. The other way round, the wrong mouth would be closed.
  if (speaker_) moveLips(speaks);
  if (!speaks && std::exchange(secondWaits_, false)) speak(hosts_[1]);
}

void View::speak(Host& host) {
  // Reset first, so an idol without a voice counts as silence, and update gives the second her
  // turn without waiting.
  voice_id = -1;
  if (host.voice.empty()) return;
  Voice::AddCueSheet(host.voice);
  voice_id = Voice::Play(host.voice, 0);
  if (voice_id < 0) return;
  speaker_ = &host;
  if (!lips_) lips_ = node().add<QRVFW::CRI::Sound::Voice::LipSync>();
  lips_->Play(voice_id);
  host.living->setExpression("wink");
  host.living->move("lean_in");
}

// Once the voice has ended, the mouth is closed, the smile returns and speaker_ is let go, so this
// isn't called again until somebody speaks.
void View::moveLips(bool speaks) {
  auto& living = speaker_->living;
  living->setMouthOpen(speaks ? lips_->Value() : 0);
  if (speaks) return;
  living->setExpression("smile");
  speaker_ = nullptr;
}

void View::destroy() {
  LoginCard::destroy();
  for (auto& host : hosts_)
    if (!host.voice.empty()) Voice::RemoveCueSheet(host.voice);
}

// ---------------------------------------------------------------- what its animation asks for

void View::Event(int id) {
  switch (id) {
    case kVoices:
      speak(hosts_[0]);
      // Only a note for update, which lets the second speak when the first is silent.
      secondWaits_ = true;
      return;
    case kStamp:
    case kTurn: Sounds::Play(SE::SE_00_0032); return;
    case kRing: Sounds::Play(SE::SE_00_0033); return;
    case kNextWeek:
      for (auto& icon : prize_now_objs) icon->setActive(false);
      for (auto& icon : prize_next_objs) icon->setActive(true);
      return;
    case kRecord:
      if (!get_view && reward_prize) showRecord();
      return;
    case kReward:
      // While a record is still to be told, nothing opens here, because the button of its window
      // leads on to today's reward. Tapping is allowed either way.
      if (!get_view && !reward_prize) showTodaysReward();
      allowTap();
      return;
    default: return;
  }
}

// The window for today follows its button, while the sheet goes on by itself.
void View::showRecord() {
  get_view = Item::View::Create("実績達成", reward_prize,
                                {this, [this] { root_anim->setTrigger("go_stay"); }}, true, true);
  get_view->SetItemText(
      {},
      "通算ログインを達成したので\n実績報酬を受け取れますよ！\nメニューから実績をチェックしてみましょう！");
  get_view->SetButton(0, "閉じる", Item::View::BUTTON_COLOR::White,
                      {this,
                       [this] {
                         // Both are cleared before the next window opens, since that one is put
                         // into get_view too and would otherwise be lost from it.
                         get_view = {};
                         reward_prize = nullptr;
                         showTodaysReward();
                       }},
                      false);
}

// The prize is taken out as it is shown, so a second call finds none and opens no window.
void View::showTodaysReward() { showReward(std::exchange(today_prize, nullptr), {}); }

}  // namespace Vexa::Common::UI::LoginBonus::Regular
