#pragma once

#include <array>
#include <vector>

#include "framework/living/character.h"
#include "framework/sound/lip_sync.h"
#include "game/rewards/login/login_card.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::LoginBonus::Regular {

// The sheet of seven days that two idols hold. Its animation leads through it: the idols speak, the day is
// stamped, a full week turns to the next one, then come the windows.
class View final : public LoginCard {
 public:
  FIELDS_AFTER(LoginCard, null_daily_item, reward_base, reward_day, null_reward_item, chara_l, chara_l_bg,
               chara_r, chara_r_bg, chara_l_color, chara_l_color2, chara_r_color, chara_r_color2, living_l,
               living_r)
  static constexpr const char *GroupName = "LoginBonusRegular",
                              *kTemplate = "Prefabs/Scenes/Home/UI/ui_login_bonus_daily";
  using Background = platform::Shared<::HttpRequest::Home::SvBackground>;

  static platform::Ref<View> Create(const Card& card, const Background& background, int recode_id,
                                    int recode_num, const SvPrize& recode_prize, const std::string& loadGroup,
                                    Closed closed);
  static void Dispose() { QRVFW::uGUI::Manager::ClearGroup(GroupName); }

  void update() override;
  void destroy() override;

 private:
  using Nodes = std::vector<platform::Ref<Node>>;
  using Days = ::HttpRequest::Records<::HttpRequest::Home::SvLoginBonusPrize>;
  using Picture = platform::Ref<platform::RawImage>;
  using Living = platform::Ref<QRVFW::Living::Character>;

  // One of the two idols, and what she says.
  struct Host {
    Living living;
    Picture picture;  // in her place until she is there
    std::string voice;
  };

  bool isReady() const override;
  void Setup(const ::HttpRequest::Home::SvAddLoginBonus& card,
             const ::HttpRequest::Home::SvBackground& background);
  void SetupRecord(int id, int num, const SvPrize& prize);
  void invite(Host& host, int idol, const std::string& voice, const Picture& behind, const Nodes& colors,
              const Nodes& colors2);
  void prepareVoice(Host& host, const std::string& file);
  Nodes addIcons(const Days& days) const;

  void Event(int id);
  void speak(Host& host);
  void moveLips(bool speaks);
  void showRecord();
  void showTodaysReward();

  Nodes null_daily_item, chara_l_color, chara_l_color2, chara_r_color, chara_r_color2;
  platform::Ref<Node> reward_base, null_reward_item;
  platform::Ref<platform::Text> reward_day;
  Picture chara_l, chara_l_bg, chara_r, chara_r_bg;
  Living living_l, living_r;

  std::array<Host, 2> hosts_;
  int load_count = 0;
  float waited_ = 0;
  int voice_id = -1;          // the slot on which somebody speaks
  Host* speaker_ = nullptr;   // whose lips move
  bool secondWaits_ = false;  // for the first to end
  platform::Ref<QRVFW::CRI::Sound::Voice::LipSync> lips_;
  Nodes prize_now_objs, prize_next_objs;
  Prize today_prize, reward_prize;  // what is still to be told
};

}  // namespace Vexa::Common::UI::LoginBonus::Regular
