/*
 * Shows the player's rank, stamina, coins, diamonds, battery and clock in a strip, and plans
 * device notices for the moments when the gauges are full. The manager keeps the last complete
 * record in `head`; its setters change that record and then the strip, if there is one, so a strip
 * built later starts from the same values. Between records the view's update recounts the gauges
 * and moves the coins. Coin gains wait in `coinGain` until a strip can show them. Other code
 * reaches the manager through hooks that are set while the program starts.
 */
#include "game/ui/screen/header.h"

#include <chrono>
#include <cmath>

#include "framework/core/time.h"
#include "framework/scene/manager.h"
#include "framework/services/bellu_manager.h"
#include "game/common/settings.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "game/data/item_data.h"
#include "game/data/stamina_point.h"
#include "game/ui/parts/amount.h"
#include "platform/services/device.h"

KNOWN(Vexa::Common::UI::Header::View)

namespace Vexa::Common::UI::Header {

using Clock = QRVFW::Common::Time::Manager;
using Scenes = QRVFW::Scene::Manager;
using Settings = Util::UserSetting::Manager;
using Sound = Util::Sound::Player;

namespace {

constexpr const char* kShop = "Vexa.Scenes.Shop.Scene";

template <class Text, class Value>
void write(const Text& text, const Value& value) {
  if (text) text->setText(value);
}
template <class Image>
void fill(const Image& image, float amount) {
  if (image) image->setFillAmount(amount);
}

bool isInShop() {
  auto scene = Scenes::CurrentScene();
  return scene && scene->sceneName() == kShop;
}

// Points and the time until the next one, "66/100" and "1:40".
int showGauge(const SvUserAp& gauge, const platform::Ref<platform::Text>& points,
              const platform::Ref<platform::Text>& time) {
  std::int64_t left = 0;
  // `left` comes in milliseconds: 100000 are 100 seconds and show as 1:40. Points at or above the
  // maximum show MAX instead of a time.
  int now = StaminaPoint::GetNow(gauge, &left);
  write(points, std::to_string(now) + "/" + std::to_string(gauge.max));
  std::int64_t seconds = left / 1000;
  write(time, now >= gauge.max ? "MAX" : platform::format("{0}:{1:00}", seconds / 60 % 60, seconds % 60));
  return now;
}

// Full by the points in the record, or because the time at which it fills up has passed since.
bool isFull(const SvUserAp& gauge) { return gauge.now >= gauge.max || Clock::clientTime() >= gauge.max_time; }

}  // namespace

Hooks& hooks() {
  // Built at the first call, so it can be used even while other statics are still being set up.
  static Hooks hooks;
  return hooks;
}

// ---------------------------------------------------------------- the strip

void View::awake() {
  Strip::awake();
  for (auto* button : {&btnActionShop, &btnActionAP, &btnActionSP}) button->listen(this);
  if (btnActionShop.btn) btnActionShop.btn->setInteractable(!isInShop());
  btnActionShop.act = {this, [] {
                         // Asked again at the tap, since the scene may be another one than at
                         // awake.
                         if (isInShop()) return;
                         Sound::PlayOk();
                         Scenes::ChangeScene("Shop");
                       }};
  btnActionAP.act = {this, [] {
                       Sound::PlayOk();
                       // Does nothing until a hook is set, as the default is an empty function.
                       hooks().recoverAP({});
                     }};
  btnActionSP.act = {this, [] {
                       Sound::PlayOk();
                       hooks().recoverSP({});
                     }};
}

void View::SetUserName(const SvHomeHeader& head) { write(user_name, head.user->user_name); }

// Reads `head.user` without a check; the manager accepts only records that have it. The gauges are
// shared with the record, not copied, and are kept for the later updates.
void View::SetUserStatus(const SvHomeHeader& head) {
  SetUserName(head);
  auto& user = *head.user;
  write(user_rank, std::to_string(user.lv));
  // With 150 of 200 the bar stands at 0.75 and the text says 75%; more than the maximum stays at
  // 100%. A maximum below 1 counts as full, which also avoids a division by zero.
  float ratio =
      user.max_exp < 1 ? 1 : std::min(static_cast<float>(user.exp) / static_cast<float>(user.max_exp), 1.f);
  fill(user_rank_gauge, ratio);
  write(user_rank_per, std::to_string(static_cast<int>(ratio * 100)) + "%");

  _local_ap = head.adv_stm;
  _local_sp = head.mgm_stm;
  UpdateApGauge();
  UpdateSpGauge();
  // A layout without this text leaves `_local_gold` at -1, so Coins() tells that none were shown.
  if (user_coin) {
    constexpr int kCoins = 1;
    auto coins = ItemData::getByItemId(kCoins);
    _local_gold = coins ? coins->num() : 0;
    write(user_coin, amount(_local_gold));
  }
  // Comes before updateDiamond, which reads the balance from the user data and not from the
  // record.
  if (auto& player = Context::data().userdata().userData) player->cp = user.cp;
  updateDiamond();
  UpdateBatteryInfo();
  UpdateServerTime();
}

void View::HidePlayer() {
  if (player) player->setAlpha(0);
}

void View::updateDiamond() {
  auto& player = Context::data().userdata().userData;
  if (player && player->cp) write(user_diamond, amount(player->cp->buy + player->cp->free));
}

void View::UpdateApGauge() {
  if (!_local_ap) return;
  int now = showGauge(*_local_ap, user_ap, user_ap_max);
  // Points above the maximum run into a second bar: 150 of 100 fill the first one and half of the
  // other, and from 200 on both are full.
  float ratio = _local_ap->max < 1 ? 1 : static_cast<float>(now) / static_cast<float>(_local_ap->max);
  fill(user_ap_gauge, std::min(ratio, 1.f));
  fill(user_ap_gauge_over, std::clamp(ratio - 1, 0.f, 1.f));
}

void View::UpdateSpGauge() {
  if (!_local_sp) return;
  int now = showGauge(*_local_sp, user_sp, user_sp_max);
  // There is no second bar here, so points above the maximum just show as full.
  fill(user_sp_gauge,
       _local_sp->max < 1 ? 1 : std::min(static_cast<float>(now) / static_cast<float>(_local_sp->max), 1.f));
}

void View::UpdateBatteryInfo() {
  constexpr float kLow = 0.2f;
  auto& device = platform::DeviceService::get();
  float level = device.batteryLevel();
  bool charging = device.charging();
  if (battery_status) battery_status->setActive(charging);
  if (!battery_level.empty()) battery_level[0]->node().parent()->setActive(level >= 0);  // there may be none
  platform::Color color;
  // Low wins over charging: at 0.1 the bars are red even with the cable in.
  fromText(color, level < kLow ? "#FF0000" : charging ? "#00FF00" : "white");
  // Rounds to whole bars: of four, a level of 0.6 lights two (2.4) and 0.65 three (2.6). A
  // negative level lights none.
  int lit = static_cast<int>(std::nearbyint(level * static_cast<float>(battery_level.size())));
  for (int i = 0; i < static_cast<int>(battery_level.size()); ++i) {
    battery_level[i]->node().setActive(i < lit);
    battery_level[i]->setColor(color);
  }
}

void View::UpdateServerTime() {
  write(now_time, QRVFW::Common::Time::UnixTime::ConvertDateTimeString(Clock::clientTime(), "HH:mm"));
}

// Expects `_local_gold` to hold the new total already and starts the count `add` below it. With
// 500 coins and 200 added it runs from 300 to 500 at 200 a second.
void View::SetAddCoin(int add) {
  if (add < 1) return;
  user_coin_up->setText("+" + amount(add));
  user_coin_up_anim->setTrigger("entry");
  user_coin_up_effect->setActive(true);
  _local_gold_anim = static_cast<float>(_local_gold - add);
  coinSpeed_ = static_cast<float>(add);
}

void View::UpdateCoin() {
  if (coinSpeed_ <= 0) return;
  _local_gold_anim += coinSpeed_ * platform::Clock::delta();
  // Ends exactly on the total, however long the last frame was. A speed of 0 then makes the
  // following calls return at once.
  if (_local_gold_anim >= static_cast<float>(_local_gold)) {
    _local_gold_anim = static_cast<float>(_local_gold);
    coinSpeed_ = 0;
    user_coin_up_effect->setActive(false);
  }
  write(user_coin, amount(static_cast<int>(_local_gold_anim)));
}

void View::update() {
  UpdateBatteryInfo();
  UpdateServerTime();
  UpdateApGauge();
  UpdateSpGauge();
  UpdateCoin();
}

// ---------------------------------------------------------------- the one that is there

void Manager::Create(TYPE type) {
  // A strip that is there stays, even if it has the other layout.
  if (_view) return;
  _view = QRVFW::uGUI::Manager::Create<View>(
      type == TYPE::NORMAL ? "Prefabs/UI/Common/ui_status_part" : "Prefabs/UI/Common/ui_status_part_simple",
      {.group = GroupName});
  show();
}

void Manager::HidePlayer() {
  if (_view) _view->HidePlayer();
}

// The record, then the coins that no header has shown yet.
void Manager::show() {
  if (!_view || !head) return;
  _view->SetUserStatus(*head);
  // A rise from 500 to 700 adds 200 to the waiting gain, while spent coins add nothing. Before the
  // first showing the old value is -1, so the player's whole stock doesn't count as a gain.
  if (int before = std::exchange(shownCoins, _view->Coins()); before >= 0)
    coinGain += std::max(shownCoins - before, 0);
  // Taking the gain out sets it to 0, so the same coins aren't announced twice.
  _view->SetAddCoin(std::exchange(coinGain, 0));
}

void Manager::SetHeadStatus(const platform::Shared<SvHomeHeader>& record) {
  // Other methods read the user and both gauges unchecked, so a record lacking one of them must
  // not replace `head`.
  if (record && record->user && record->adv_stm && record->mgm_stm)
    head = record;  // a part of one tells nothing
  show();
  SetLocalNotification();
}

// The gauge must not be null, because planning the notices reads its time. It goes into the shared
// record itself, so whoever holds that record sees the change too.
void Manager::SetHeadStatusAP(const platform::Shared<SvUserAp>& gauge) {
  if (!head) return;
  head->adv_stm = gauge;
  ResetHeadStatus();
}
void Manager::SetHeadStatusSP(const platform::Shared<SvUserAp>& gauge) {
  if (!head) return;
  head->mgm_stm = gauge;
  ResetHeadStatus();
}

void Manager::SetHeadStatusCP(const platform::Shared<SvCp>& balance) {
  if (!balance) return;
  // Done even before a header record has come, since updateDiamond takes the balance from here.
  if (auto& player = Context::data().userdata().userData) player->cp = balance;
  if (!head) return;
  head->user->cp = balance;
  if (!_view) return;
  _view->updateDiamond();
  _view->SetAddCoin(std::exchange(coinGain, 0));
}

// Without a new balance the present one is set again, which still redraws the diamonds and shows
// waiting coins.
void Manager::AddHeadStatusCP(const platform::Shared<SvCp>& balance) {
  auto& player = Context::data().userdata().userData;
  SetHeadStatusCP(balance ? balance : player ? player->cp : nullptr);
}

void Manager::SetHeadStatusUserName(const std::string& name) {
  if (!head || name.empty()) return;
  head->user->user_name = name;
  if (_view) _view->SetUserName(*head);
}

void Manager::AddCoinEffect(int coins) {
  // Without a strip the coins stay in the sum until show() or a later call passes them on.
  coinGain += coins;
  if (_view) _view->SetAddCoin(std::exchange(coinGain, 0));
}

int Manager::GetNowAp() { return head ? StaminaPoint::GetNow(*head->adv_stm) : -1; }
int Manager::GetNowSp() { return head ? StaminaPoint::GetNow(*head->mgm_stm) : -1; }
bool Manager::IsMaxAp() { return head && isFull(*head->adv_stm); }
bool Manager::IsMaxSp() { return head && isFull(*head->mgm_stm); }

// ---------------------------------------------------------------- notices

void Manager::ClearLocalNotification() {
  auto push = QRVFW::YelkPass::Bellu::Manager::Instance();
  if (!push) return;
  // The ids are fixed, so notices can be withdrawn without remembering what was planned.
  push->UnregisterLocalPush(ap_push_id);
  push->UnregisterLocalPush(sp_push_id);
}

void Manager::SetLocalNotification() {
  auto push = QRVFW::YelkPass::Bellu::Manager::Instance();
  if (!head || !push) return;
  // Runs again with each change of the gauges, so the notices planned for the old times have to go
  // first.
  ClearLocalNotification();
  Context::local_notif_badge_count = 0;

  struct Notice {
    int id;
    bool wanted;
    std::int64_t time;
    const char* text;
  };
  Notice notices[] = {{sp_push_id, Settings::LocalNotifSP, head->mgm_stm->max_time, "NOTICE_FULL_SP"},
                      {ap_push_id, Settings::LocalNotifAP, head->adv_stm->max_time, "NOTICE_FULL_AP"}};
  // The earlier notice has to come first, because the badge number grows along the list: it gets 1
  // and the later one 2.
  if (notices[1].time < notices[0].time) std::swap(notices[0], notices[1]);
  std::int64_t now = Clock::clientTime();
  using std::chrono::system_clock;  // the device plans by its own clock
  std::int64_t deviceTime =
      std::chrono::duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
  for (auto& notice : notices) {
    std::string text = Context::data().basedata()->GetMessage(notice.text);
    // Skipped before the badge is counted, so a notice that is switched off, already due or
    // without text uses up no number.
    if (!notice.wanted || now >= notice.time || text.empty()) continue;
    // Carries over the remaining time, not the moment: with `now` at 1000 and the gauge full at
    // 61000, the notice comes 60000 milliseconds after the device's present time, even if the two
    // clocks differ.
    push->RegisterLocalPush(notice.id, text, deviceTime + notice.time - now, "default",
                            ++Context::local_notif_badge_count);
  }
}

namespace {

// What lies below asks for it.
const bool kConnected = [] {
  // The constant exists only so that its initialiser runs. This lambda returns a copy of the
  // shared pointer, where GetHomeHeader gives a reference.
  dataHooks().homeHeader = [] { return Manager::GetHomeHeader(); };
  dataHooks().addCp = Manager::AddHeadStatusCP;
  dataHooks().planNotifications = Manager::SetLocalNotification;
  Util::UserSetting::hooks().clearNotices = Manager::ClearLocalNotification;
  return true;
}();

}  // namespace

}  // namespace Vexa::Common::UI::Header
