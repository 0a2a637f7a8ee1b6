#pragma once

#include "framework/ui/manager.h"
#include "game/api/player/home.h"
#include "game/data/ends_with_start.h"
#include "game/ui/buttons/button_action.h"
#include "game/ui/screen/strip.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::Header {

using HttpRequest::Home::SvHomeHeader;
using HttpRequest::User::SvCp;
using HttpRequest::User::SvUserAp;

enum class TYPE : std::int32_t { NORMAL, SIMPLE };

// The strip at the top of the main screens: who plays, both gauges of stamina, coins and diamonds, battery
// and clock. What a layout doesn't have is passed over.
class View final : public Strip {
 public:
  FIELDS(player, user_name, user_rank, user_rank_per, user_rank_gauge, user_ap, user_ap_gauge,
         user_ap_gauge_over, user_ap_max, user_sp, user_sp_gauge, user_sp_max, user_coin, user_coin_up_effect,
         user_coin_up_anim, user_coin_up, user_diamond, btnActionShop, btnActionAP, btnActionSP, root_anim,
         root_anim_event, battery_level, battery_status, now_time, canvas_group)

  void SetUserStatus(const SvHomeHeader& head);
  void SetUserName(const SvHomeHeader& head);
  void updateDiamond();
  // Leaves the player's place to the screen.
  void HidePlayer();
  // The coins count up by so many within a second.
  void SetAddCoin(int add);
  int Coins() const { return _local_gold; }  // -1 before it has shown any

  void awake() override;
  void update() override;

  ButtonAction btnActionShop, btnActionAP, btnActionSP;

 private:
  using TextRef = platform::Ref<platform::Text>;
  using ImageRef = platform::Ref<platform::Image>;
  void UpdateBatteryInfo();
  void UpdateServerTime();
  void UpdateApGauge();
  void UpdateSpGauge();
  void UpdateCoin();

  TextRef user_name, user_rank, user_rank_per, user_ap, user_ap_max, user_sp, user_sp_max, user_coin,
      user_coin_up, user_diamond, now_time;
  ImageRef user_rank_gauge, user_ap_gauge, user_ap_gauge_over, user_sp_gauge;
  platform::Ref<platform::CanvasGroup> player;
  platform::Ref<platform::Node> user_coin_up_effect, battery_status;
  platform::Ref<platform::Animator> user_coin_up_anim;
  std::vector<ImageRef> battery_level;

  platform::Shared<SvUserAp> _local_ap, _local_sp;
  int _local_gold = -1;
  float _local_gold_anim = 0, coinSpeed_ = 0;  // coins a second; 0 while nothing counts up
};

// The one header, and what the server told for it last, so that every screen can build it without asking.
class Manager : public StripManager<Manager, View> {
 public:
  static constexpr int ap_push_id = 100, sp_push_id = 200;
  static constexpr const char* GroupName = "CommonHeader";

  static void Create(TYPE type);

  static void SetHeadStatus(const platform::Shared<SvHomeHeader>& record);
  static void ResetHeadStatus() { SetHeadStatus(nullptr); }
  static void SetHeadStatusAP(const platform::Shared<SvUserAp>& gauge);
  static void SetHeadStatusSP(const platform::Shared<SvUserAp>& gauge);
  static void SetHeadStatusCP(const platform::Shared<SvCp>& balance);
  static void AddHeadStatusCP(const platform::Shared<SvCp>& balance);
  static void SetHeadStatusUserName(const std::string& name);
  // The next header, or the one that is there, tells that they have come. It sees by itself what the player
  // has got since the last one.
  static void AddCoinEffect(int coins);
  static void HidePlayer();

  static int GetNowAp();  // -1 before the server has told anything
  static int GetNowSp();
  static bool IsMaxAp();
  static bool IsMaxSp();
  static const platform::Shared<SvHomeHeader>& GetHomeHeader() { return head; }
  static ButtonAction* GetShopButtonAction() { return _view ? &_view->btnActionShop : nullptr; }

  // The notices of the device that tell when a gauge is full.
  static void SetLocalNotification();
  static void ClearLocalNotification();

 private:
  static void show();
  static inline platform::Shared<SvHomeHeader> head;
  static inline int coinGain = 0;     // not shown yet
  static inline int shownCoins = -1;  // how many the player had when a header told last
  static inline const EndsWithStart kEnds{head, coinGain, shownCoins};
};

// What its buttons open. `closed` runs once the stamina may have changed.
struct Hooks {
  using Recover = std::function<void(platform::Callback<> closed)>;
  Recover recoverAP = [](auto) {}, recoverSP = [](auto) {};
};
Hooks& hooks();

}  // namespace Vexa::Common::UI::Header
