#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/api/play/minigame_select.h"
#include "platform/ui/sprite.h"

// What the deck's panels know of the server's answer.
namespace Vexa::Scenes::MiniGame::MGDeck {

using HttpRequest::Minigame::MinigameDeckSelectResponse;
using HttpRequest::Minigame::MinigameRestartResponse;
using Skill = platform::Shared<HttpRequest::Chara::SvCharaSkill>;
using Skills = HttpRequest::Records<HttpRequest::Chara::SvCharaSkill>;

// A parameter that counts in the game.
struct MGParamData {
  int id = 0;
  std::shared_ptr<platform::Sprite> sprite;
  std::string name;
};

// The idols who can take part. Who isn't there has no values and no skills.
class MGCharaInfoList {
 public:
  using Info = platform::Shared<HttpRequest::Minigame::SvMinigameCharaInfo>;
  using Infos = HttpRequest::Records<HttpRequest::Minigame::SvMinigameCharaInfo>;

  static constexpr int PLACES = 3;  // for skills

  MGCharaInfoList() = default;
  explicit MGCharaInfoList(Infos infos) : infos_(std::move(infos)) {}

  Info Item(int index) const { return index >= 0 && index < Count() ? infos_[index] : Info(); }
  int Count() const { return static_cast<int>(infos_.size()); }
  const Infos& ToArray() const { return infos_; }
  Info find(int idol) const;

  // In the order of MiniGameDataManager::UseParamList; the scores lack its last one, which GetSubScore has.
  std::vector<int> GetParam(int idol) const;
  std::vector<int> GetScore(int idol) const;
  int GetSubScore(int idol) const {
    return read(idol, &HttpRequest::Minigame::SvMinigameCharaInfo::plus_param_score);
  }
  int GetCondition(int idol) const {
    return read(idol, &HttpRequest::Minigame::SvMinigameCharaInfo::condition);
  }
  float GetPassion(int idol) const {
    return read(idol, &HttpRequest::Minigame::SvMinigameCharaInfo::tension);
  }
  std::vector<float> GetPassionList() const;

  Skills GetHaveSkillList(int idol) const;
  // One that this type of game allows, else an empty one.
  Skill GetSkillData(int idol, int skill) const;
  // What was last chosen for her, for each place.
  Skills GetSetSkill(int idol) const;
  void SetSkillList(int idol, const Skills& skills);

 private:
  template <class T>
  T read(int idol, T HttpRequest::Minigame::SvMinigameCharaInfo::* field) const {
    auto info = find(idol);
    return info ? (*info).*field : T();
  }
  Infos infos_;
};

// A copy of the answer. After a restart most of it is missing: the deck is settled then.
struct MGResData {
  MGResData() = default;
  explicit MGResData(const platform::Shared<MinigameDeckSelectResponse>& reply);
  explicit MGResData(const platform::Shared<MinigameRestartResponse>& reply);

  HttpRequest::Records<HttpRequest::Minigame::SvMinigameDeckData> deck_data;
  HttpRequest::Records<HttpRequest::Item::SvItem> item_list;
  HttpRequest::Records<HttpRequest::Chara::SvCharaLinkSkill> link_skill_list;
  int goal_rank = 0, pre_score = 0, high_score = 0, goal_score = 0;
  int use_min_sp = 0, use_max_sp = 0, use_default_sp = 0;
  HttpRequest::Array<float> event_point_rate;
  HttpRequest::Array<int> recommand_deck, use_param_id;
  platform::Shared<HttpRequest::Minigame::SvMinigameBorder> border_info;
  float like_param_up = 1;
  std::vector<std::int64_t> last_set_item;  // the stacks that an interrupted play has paid for
  int rarity = 0;                           // of the event; 0: none
  bool ability = false;
  int specialAppealId = 0;
  platform::Shared<HttpRequest::Adv::SvAdvMinigameBorder> mgPreScore;
};

// The deck as it is sent.
struct GameData {
  int id = 0, use_sp = 0;
  HttpRequest::Array<int> chara_ids;
  HttpRequest::Array<int> use_skill0, use_skill1, use_skill2, use_skill3, use_skill4;
  int use_link_skill = 0, is_adv = 0;
};

// How an idol looks.
struct MGCharacterParam {
  std::array<float, 3> mParamater{100, 100, 100};
  std::string mBody, mFace, mHair, mCostume;
  std::array<std::string, 3> mAccessory;
  std::string mMotionName;
  int mCharType = 0, mCharNo = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck
