#pragma once

#include <limits>
#include <mutex>
#include <stdexcept>

#include "game/api/records/base_data.h"
#include "game/data/cache.h"
#include "game/data/key.h"
#include "platform/values/format.h"

namespace Vexa {

using IdPair = Key2<int, int>;

// A master table: records by their key, in the order of the document.
template <class Key, class Record>
using MasterTable = RecordMap<Key, const Record>;

// A table names two records with the same key.
struct DuplicateKey : std::runtime_error {
  explicit DuplicateKey(const std::string& table) : std::runtime_error("a key comes twice in " + table) {}
};

// All master tables in the order in which a document is merged.
//   ONE:  record, its key, member of the document, presence, look-up
//   PAIR: the same with a key of two numbers
//   OWN:  member with a merge of its own, or with more to do after the plain one
#define MASTER_TABLES(ONE, PAIR, OWN)                                                                    \
  ONE(Adv::SvAdvBlockEffViewBase, id, ChapterBlockEffView, hasAdvBlockEffBase, GetAdvBlockEffBase)       \
  ONE(Card::SvCardBase, id, Card, hasCardBase, GetCardBase)                                              \
  ONE(Chara::SvCharaBase, id, Character, hasCharaBase, GetCharaBase)                                     \
  ONE(Chara::SvCharaLvBase, lv, CharacterLv, hasCharaLvBase, GetCharaLvBase)                             \
  ONE(Chara::SvCharaGroupBase, id, CharacterGroup, hasCharaGroupBase, GetCharaGroupBase)                 \
  ONE(Chara::SvCharaSkillBase, id, CharacterSkill, hasCharaSkillBase, GetCharaSkillBase)                 \
  ONE(Chara::SvCharaSkillPackBase, id, CharacterSkillPack, hasCharaSkillPackBase, GetCharaSkillPackBase) \
  ONE(Chara::SvCharaSchoolBase, id, School, hasCharaSchoolBase, GetCharaSchoolBase)                      \
  PAIR(Chara::SvCharaStyleBase, id, level, CharacterStyle, hasCharaStyleBase, GetCharaStyleBase)         \
  ONE(Chara::SvCharaCostumeBase, id, CharacterCostume, hasCharaCostumeBase, GetCharaCostumeBase)         \
  ONE(Item::SvItemBase, id, Item, hasItemData, GetItemData)                                              \
  ONE(Item::SvItemMgmBoostBase, id, ItemMgmBoost, hasItemMgmBoostData, GetItemMgmBoostData)              \
  ONE(Chara::SvLinkSkillBase, id, LinkSkill, hasLinkSkillBase, GetLinkSkillBase)                         \
  PAIR(Util::SvIconBase, id, sub, Icon, hasIconBase, GetIconBase)                                        \
  ONE(Minigame::SvMinigameBase, id, Minigame, hasMinigameBase, GetMinigameBase)                          \
  ONE(Minigame::SvMinigameTypeBase, type, MinigameType, hasMinigameTypeBase, GetMinigameTypeBase)        \
  ONE(Minigame::SvMinigameStageBase, id, MinigameStage, hasMinigameStageBase, GetMinigameStageBase)      \
  ONE(Minigame::SvMinigameDirectorBase, id, MinigameDirector, hasMinigameDirectorBase,                   \
      GetMinigameDirectorBase)                                                                           \
  ONE(Minigame::SvMinigameModelBase, id, MinigameModel, hasMinigameModelBase, GetMinigameModelBase)      \
  OWN(MinigameModel)                                                                                     \
  PAIR(Rank::SvNpcUnitBase, id, gu, NpcUnit, hasNpcUnitBase, GetNpcUnitBase)                             \
  ONE(Chara::SvCharaUnitBase, id, Unit, hasCharaUnitBase, GetCharaUnitBase)                              \
  OWN(CardLv)                                                                                            \
  ONE(Util::SvRarityBase, rarity, Rarity, hasRarityData, GetRarityData)                                  \
  ONE(Util::SvRecipeBase, id, Recipe, hasRecipeData, GetRecipeData)                                      \
  ONE(Adv::SvAdvLessonTypeBase, type, LessonType, hasLessonTypeBase, GetLessonTypeBase)                  \
  OWN(Message)                                                                                           \
  ONE(Util::SvVoiceBase, id, Voice, hasVoiceBase, GetVoiceBase)                                          \
  ONE(Story::SvStoryBase, id, Story, hasStoryData, GetStoryData)                                         \
  ONE(Story::SvStoryCategoryBase, id, StoryCategory, hasStoryCategoryData, GetStoryCategoryData)         \
  ONE(Adv::SvAdvChapterBase, id, Chapter, hasChapterData, GetChapterData)                                \
  OWN(Url)                                                                                               \
  ONE(Minigame::SvRankingIconBase, id, RankingIcon, hasRankingIconData, GetRankingIconData)              \
  ONE(Chara::SvCharaParamPairBase, id, CharacterParamPair, hasCharaParamPairData, GetCharaParamPairData) \
  ONE(Tutorial::SvTutorialBase, flag, TutorialFormat, hasTutorialData, GetTutorialData)                  \
  ONE(Adv::SvAdvBoostTypeBase, id, ChapterBoostType, hasChapterBoostType, GetAdvBoostTypeData)           \
  OWN(EventAbility)                                                                                      \
  ONE(Util::SvLoadingMessageBase, id, LoadingMessage, hasLoadingMessageData, GetLoadingMessageData)      \
  ONE(User::SvUserLvBase, lv, UserLv, hasUserLvData, GetUserLvData)

// The master data: what the game is made of, as the server publishes it. It is filled at the start, document
// by document and on any thread, and only read from then on. Every look-up of an unknown key gives none.
class BaseDataManager : public std::enable_shared_from_this<BaseDataManager> {
 public:
  template <class Record>
  using Ref = std::shared_ptr<const Record>;
  template <class Record>
  using List = std::vector<Ref<Record>>;

  BaseDataManager();
  ~BaseDataManager();

  // Each table that the document names replaces the one of before. Throws DuplicateKey; the tables before
  // that one have their new content then, and it has what came before the second record.
  void merge(const HttpRequest::BaseData::SvBaseData& document);
  // Adds addresses to those that are known; a later one with the same id replaces the earlier.
  void mergeUrl(const HttpRequest::Records<HttpRequest::Util::SvKV_IntStr>& addresses);

  // ---- bool hasCardBase(), Ref<SvCardBase> GetCardBase(id), bool tryGetData(id, card), and so on

#define ONE(Record, key, member, has, Get)    \
  bool has() const;                           \
  Ref<HttpRequest::Record> Get(int id) const; \
  bool tryGetData(int id, Ref<HttpRequest::Record>& found) const;
#define PAIR(Record, key1, key2, member, has, Get)        \
  bool has() const;                                       \
  Ref<HttpRequest::Record> Get(int key1, int key2) const; \
  bool tryGetData(int key1, int key2, Ref<HttpRequest::Record>& found) const;
#define OWN(member)
  MASTER_TABLES(ONE, PAIR, OWN)
#undef ONE
#undef PAIR
#undef OWN

  // ---- cards

  bool hasCardLvBase() const;
  Ref<HttpRequest::Card::SvCardLvBase> GetCardLvBase(int rarity, int lv) const;
  bool tryGetData(int rarity, int lv, Ref<HttpRequest::Card::SvCardLvBase>& found) const {
    return bool(found = GetCardLvBase(rarity, lv));
  }
  int GetCardLvRate(int rarity, int lv) const;         // in thousandths; 1000 for an unknown level
  int GetCardLvMax(int rarity, int limitbreak) const;  // the highest level at that limit break; at least 1
  int GetCardLimitBreakMax(int rarity) const;
  const MasterTable<int, HttpRequest::Card::SvCardBase>& GetCardBaseAll() const;
  // Those that exist, in the order of the ids.
  List<HttpRequest::Card::SvCardBase> GetCardBaseList(const HttpRequest::Array<int>& ids) const;
  // The special effects of a card; empty when it has none.
  bool hasEventAbility() const;
  List<HttpRequest::Event::SvEventAbilityBase> GetEventAility(int cardId) const;

  // ---- texts and addresses; empty when there is none

  bool hasMessageBase() const;
  std::string GetMessage(std::string_view key) const;
  std::string GetMessage(std::string_view prefix, int id) const { return GetMessage(messageKey(prefix, id)); }
  Ref<HttpRequest::Util::SvKV_StrStr> GetMessageBase(std::string_view key) const;
  Ref<HttpRequest::Util::SvKV_StrStr> GetMessageBase(std::string_view prefix, int id) const {
    return GetMessageBase(messageKey(prefix, id));
  }
  bool tryGetData(std::string_view key, Ref<HttpRequest::Util::SvKV_StrStr>& found) const {
    return bool(found = GetMessageBase(key));
  }
  bool tryGetData(std::string_view prefix, int id, Ref<HttpRequest::Util::SvKV_StrStr>& found) const {
    return bool(found = GetMessageBase(prefix, id));
  }

  bool hasUrlData() const;
  std::string GetUrlData(int id) const;
  bool tryGetData(int id, std::string& found) const { return !(found = GetUrlData(id)).empty(); }
  // With the arguments in the places of "{0}", "{1}" and so on.
  template <class Argument, class... More>
  std::string GetUrlData(int id, const Argument& argument, const More&... more) const {
    return platform::format(GetUrlData(id), argument, more...);
  }

  // ---- searches: the first that fits, in the order of the document

  Ref<HttpRequest::Util::SvIconBase> GetIconBase(int id) const { return GetIconBase(id, 0); }
  bool tryGetData(int id, Ref<HttpRequest::Util::SvIconBase>& found) const {
    return bool(found = GetIconBase(id));
  }
  Ref<HttpRequest::Chara::SvCharaSkillPackBase> GetCharaSkillPackBase(int charaId, int skillId) const;
  Ref<HttpRequest::Minigame::SvMinigameBase> GetMinigameBaseByProgramId(int type, int programId) const;
  // The tab of a group of chapters; -1 for an unknown one.
  int getTabID(int groupId) const;
  // The lowest level of the producer that allows so many cards or skills; the largest number when none does.
  int getOpenLvDeckCard(int deckCard) const;
  int getOpenLvSkillSize(int skillSize) const;

  List<HttpRequest::Util::SvVoiceBase> GetVoiceBaseList() const;
  List<HttpRequest::Chara::SvLinkSkillBase> GetLinsSkillBaseList() const;
  List<HttpRequest::Rank::SvNpcUnitBase> GetNpcUnitBaseList() const;
  List<HttpRequest::Util::SvLoadingMessageBase> GetLoadingMessageDataList() const;

 private:
  struct Tables;
  static std::string messageKey(std::string_view prefix, int id) {
    return std::string(prefix) + "_" + std::to_string(id);
  }

  std::mutex merging_;
  std::unique_ptr<Tables> tables_;
};

}  // namespace Vexa
