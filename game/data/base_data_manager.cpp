/*
 * Holds the master tables and answers look-ups in them. MASTER_TABLES is expanded three times,
 * with ONE, PAIR and OWN defined anew each time: for the members of Tables, for the steps of
 * merge, and for the look-up methods. A document passes through merge table by table, and some
 * tables also feed derived ones, the text manager or the main thread. Merging holds merging_ but
 * look-ups take no lock, so the filling has to be over before other threads read.
 */
#include "game/data/base_data_manager.h"

#include "framework/http/manager.h"
#include "framework/json/record.h"
#include "framework/text/manager.h"
#include "game/data/context.h"
#include "game/data/hooks.h"
#include "platform/core/outside.h"

namespace Vexa {

using namespace HttpRequest;

namespace {

// A null table changes nothing; null entries are passed over.
template <class Key, class Record, class KeyOf>
void replace(MasterTable<Key, Record>& table, const Records<Record>& records, const char* name, KeyOf keyOf) {
  // A table that is present but empty does clear the old content.
  if (records.isNull()) return;
  table.clear();
  for (auto& record : records) {
    if (!record) continue;
    auto& place = table[keyOf(*record)];
    // The look-up above makes an empty place for a new key, so a filled one means that the key
    // came earlier in these records. Old records can't cause this, since the table was cleared.
    if (place) throw DuplicateKey(name);
    place = record;
  }
}

// Keeps the highest value for each key. A first value is stored as it is, even below 0, because an
// absent key is told apart from one that holds 0.
template <class Table>
void raise(Table& table, const typename Table::key_type& key, int value) {
  int* present = table.find(key);
  if (!present)
    table[key] = value;
  else
    *present = std::max(*present, value);
}

// Walks the table in its order and gives null when nothing fits. Entries are dereferenced
// unchecked, which holds because replace stores no null records.
template <class Table, class Fits>
typename Table::mapped_type first(const Table& table, Fits fits) {
  for (auto& [key, record] : table)
    if (fits(*record)) return record;
  return {};
}

}  // namespace

struct BaseDataManager::Tables {
  // The owner holds these tables, so the reference lasts as long as they do.
  const BaseDataManager& registry;
#define ONE(Record, key, member, has, Get) MasterTable<int, HttpRequest::Record> member;
#define PAIR(Record, key1, key2, member, has, Get) MasterTable<IdPair, HttpRequest::Record> member;
// Declares nothing: the tables with a merge of their own stand below by hand, and MinigameModel
// already has its member from its ONE entry.
#define OWN(member)
  MASTER_TABLES(ONE, PAIR, OWN)
#undef ONE
#undef PAIR
#undef OWN
  MasterTable<IdPair, HttpRequest::Card::SvCardLvBase> CardLv;
  platform::OrderedMap<IdPair, int> cardLvMax;       // by rarity and limit break
  platform::OrderedMap<int, int> cardLimitBreakMax;  // by rarity
  MasterTable<std::string, Util::SvKV_StrStr> Message;
  platform::OrderedMap<int, std::string> Url;
  platform::OrderedMap<int, List<HttpRequest::Event::SvEventAbilityBase>> EventAbility;  // by card

  void mergeCardLv(const Records<HttpRequest::Card::SvCardLvBase>& levels);
  void mergeMessage(const Records<Util::SvKV_StrStr>& messages);
  void mergeUrl(const Records<Util::SvKV_IntStr>& addresses);
  void mergeEventAbility(const Records<HttpRequest::Event::SvEventAbilityBase>& abilities);
  void mergeMinigameModel(const Records<HttpRequest::Minigame::SvMinigameModelBase>&);

  int lowestLevel(int User::SvUserLvBase::* field, int value) const;
};

// The reference is only stored here. weak_from_this yields a usable pointer only once a shared_ptr
// owns the registry, so create it as one.
BaseDataManager::BaseDataManager() : tables_(new Tables{*this}) {}
BaseDataManager::~BaseDataManager() = default;

// ---------------------------------------------------------------- merging

void BaseDataManager::merge(const BaseData::SvBaseData& document) {
  std::lock_guard lock(merging_);
#define ONE(Record, key, member, has, Get) \
  replace(tables_->member, document.member, #member, [](auto& record) { return record.key; });
#define PAIR(Record, key1, key2, member, has, Get)   \
  replace(tables_->member, document.member, #member, \
          [](auto& record) { return IdPair(record.key1, record.key2); });
// Calls the function of Tables, not the public mergeUrl, which would lock merging_ a second time
// on the same thread.
#define OWN(member) \
  if (!document.member.isNull()) tables_->merge##member(document.member);
  // The order of the list counts: the ONE entry of MinigameModel fills the table that its OWN
  // entry then sends on.
  MASTER_TABLES(ONE, PAIR, OWN)
#undef ONE
#undef PAIR
#undef OWN
}

void BaseDataManager::mergeUrl(const Records<Util::SvKV_IntStr>& addresses) {
  std::lock_guard lock(merging_);
  tables_->mergeUrl(addresses);
}

// Builds three tables from one. Levels 40 and 50 at limit break 0 and level 60 at limit break 1,
// all of rarity 3, give a cardLvMax of 50 for {3, 0} and 60 for {3, 1}, and a cardLimitBreakMax of
// 1. A repeated rarity and level doesn't throw here; the later record stays.
void BaseDataManager::Tables::mergeCardLv(const Records<HttpRequest::Card::SvCardLvBase>& levels) {
  CardLv.clear();
  cardLvMax.clear();
  cardLimitBreakMax.clear();
  for (auto& level : levels) {
    if (!level) continue;
    CardLv[{level->rarity, level->lv}] = level;
    raise(cardLvMax, {level->rarity, level->limitbreak}, level->lv);
    raise(cardLimitBreakMax, level->rarity, level->limitbreak);
  }
}

// Writes the messages as one JSON object for the text manager, then keeps them as records too. The
// first message opens the brace and later ones put a comma, as in {"a":"x","b":"y"}, so skipped
// null entries leave no stray comma.
void BaseDataManager::Tables::mergeMessage(const Records<Util::SvKV_StrStr>& messages) {
  std::string json;
  for (auto& message : messages) {
    if (!message) continue;
    json += json.empty() ? '{' : ',';
    QRVFW::Common::Json::writeText(json, message->k);
    json += ':';
    QRVFW::Common::Json::writeText(json, message->v);
  }
  // Without a single message the brace was never opened, hence the separate "{}".
  QRVFW::Text::Manager::AddJson(json.empty() ? "{}" : json + "}");
  replace(Message, messages, "Message", [](auto& message) { return message.k; });
}

// Url isn't cleared, so the addresses of a document join those that mergeUrl brought before.
void BaseDataManager::Tables::mergeUrl(const Records<Util::SvKV_IntStr>& addresses) {
  for (auto& address : addresses)
    if (address) Url[address->k] = address->v;
}

void BaseDataManager::Tables::mergeEventAbility(
    const Records<HttpRequest::Event::SvEventAbilityBase>& abilities) {
  EventAbility.clear();
  for (auto& ability : abilities)
    if (ability) EventAbility[ability->card_id].push_back(ability);
}

// The small characters live on the main thread, and a registry that has been dropped tells them nothing more.
void BaseDataManager::Tables::mergeMinigameModel(const Records<HttpRequest::Minigame::SvMinigameModelBase>&) {
  // The task gets its own copy of the table, so a later merge can't change it while the main
  // thread reads. The weak pointer doesn't keep the registry alive.
  platform::Outside::post([models = MinigameModel, registry = registry.weak_from_this()] {
    // The comparison also keeps out a registry that is still alive but no longer the one in the
    // context.
    if (registry.lock() == Context::data().basedata()) dataHooks().setModels(models);
  });
}

// ---------------------------------------------------------------- looking up

#define ONE(Record, key, member, has, Get)                                          \
  bool BaseDataManager::has() const { return !tables_->member.empty(); }            \
  BaseDataManager::Ref<HttpRequest::Record> BaseDataManager::Get(int id) const {    \
    return recordOf(tables_->member, id);                                           \
  }                                                                                 \
  bool BaseDataManager::tryGetData(int id, Ref<HttpRequest::Record>& found) const { \
    return bool(found = Get(id));                                                   \
  }
// In both macros tryGetData assigns found on a miss as well, so a record from an earlier call
// doesn't linger there.
#define PAIR(Record, key1, key2, member, has, Get)                                              \
  bool BaseDataManager::has() const { return !tables_->member.empty(); }                        \
  BaseDataManager::Ref<HttpRequest::Record> BaseDataManager::Get(int key1, int key2) const {    \
    return recordOf(tables_->member, IdPair(key1, key2));                                       \
  }                                                                                             \
  bool BaseDataManager::tryGetData(int key1, int key2, Ref<HttpRequest::Record>& found) const { \
    return bool(found = Get(key1, key2));                                                       \
  }
// Empty, because the look-ups of these tables are written out below.
#define OWN(member)
MASTER_TABLES(ONE, PAIR, OWN)
#undef ONE
#undef PAIR
#undef OWN
bool BaseDataManager::hasCardLvBase() const { return !tables_->CardLv.empty(); }
bool BaseDataManager::hasMessageBase() const { return !tables_->Message.empty(); }
bool BaseDataManager::hasUrlData() const { return !tables_->Url.empty(); }
bool BaseDataManager::hasEventAbility() const { return !tables_->EventAbility.empty(); }

BaseDataManager::Ref<Card::SvCardLvBase> BaseDataManager::GetCardLvBase(int rarity, int lv) const {
  return recordOf(tables_->CardLv, IdPair(rarity, lv));
}

int BaseDataManager::GetCardLvRate(int rarity, int lv) const {
  auto level = GetCardLvBase(rarity, lv);
  return level ? level->rate : 1000;
}
int BaseDataManager::GetCardLvMax(int rarity, int limitbreak) const {
  auto* level = tables_->cardLvMax.find({rarity, limitbreak});
  // Only the exact pair counts: a limit break without levels of its own gives 1, not the maximum
  // of the one below it.
  return level ? *level : 1;
}
int BaseDataManager::GetCardLimitBreakMax(int rarity) const {
  auto* limitbreak = tables_->cardLimitBreakMax.find(rarity);
  return limitbreak ? *limitbreak : 0;
}

BaseDataManager::List<Card::SvCardBase> BaseDataManager::GetCardBaseList(const Array<int>& ids) const {
  List<Card::SvCardBase> cards;
  // Unknown ids are left out, so positions in the result may differ from those in ids; an id given
  // twice yields its card twice.
  for (int id : ids)
    if (auto card = GetCardBase(id)) cards.push_back(card);
  return cards;
}

BaseDataManager::List<Event::SvEventAbilityBase> BaseDataManager::GetEventAility(int cardId) const {
  auto* abilities = tables_->EventAbility.find(cardId);
  return abilities ? *abilities : List<Event::SvEventAbilityBase>();
}

// Hands out the table itself, so a later merge shows through the reference, which ends with the
// registry.
const MasterTable<int, Card::SvCardBase>& BaseDataManager::GetCardBaseAll() const { return tables_->Card; }
BaseDataManager::List<Util::SvVoiceBase> BaseDataManager::GetVoiceBaseList() const {
  return recordsOf(tables_->Voice);
}
BaseDataManager::List<Chara::SvLinkSkillBase> BaseDataManager::GetLinsSkillBaseList() const {
  return recordsOf(tables_->LinkSkill);
}
BaseDataManager::List<Rank::SvNpcUnitBase> BaseDataManager::GetNpcUnitBaseList() const {
  return recordsOf(tables_->NpcUnit);
}
BaseDataManager::List<Util::SvLoadingMessageBase> BaseDataManager::GetLoadingMessageDataList() const {
  return recordsOf(tables_->LoadingMessage);
}

BaseDataManager::Ref<Util::SvKV_StrStr> BaseDataManager::GetMessageBase(std::string_view key) const {
  return recordOf(tables_->Message, key);
}
std::string BaseDataManager::GetMessage(std::string_view key) const {
  auto message = GetMessageBase(key);
  return message ? message->v : std::string();
}

// The server names pages of its own without their host.
std::string BaseDataManager::GetUrlData(int id) const {
  auto* address = tables_->Url.find(id);
  if (!address) return {};
  // The two parts are joined as they stand, with no slash put between them.
  return address->find("://") == address->npos ? QRVFW::Http::Manager::ServerRoot("sim") + *address
                                               : *address;
}

BaseDataManager::Ref<Chara::SvCharaSkillPackBase> BaseDataManager::GetCharaSkillPackBase(int charaId,
                                                                                         int skillId) const {
  return first(tables_->CharacterSkillPack,
               [&](auto& pack) { return pack.chara == charaId && pack.skill == skillId; });
}
BaseDataManager::Ref<Minigame::SvMinigameBase> BaseDataManager::GetMinigameBaseByProgramId(
    int type, int programId) const {
  return first(tables_->Minigame,
               [&](auto& game) { return game.type == type && game.program_id == programId; });
}
int BaseDataManager::getTabID(int groupId) const {
  // The first chapter of the group decides, so all chapters of a group should carry the same tab.
  auto chapter = first(tables_->Chapter, [&](auto& chapter) { return chapter.group == groupId; });
  return chapter ? chapter->tab : -1;
}

// Matches the value exactly. If level 1 has 3, and levels 5 and 6 have 4, asking for 4 gives 5,
// while asking for 5 gives the largest int. The whole table is walked because its order is the
// document's, not that of the levels.
int BaseDataManager::Tables::lowestLevel(int User::SvUserLvBase::* field, int value) const {
  int lowest = std::numeric_limits<int>::max();
  for (auto& [lv, level] : UserLv)
    if ((*level).*field == value) lowest = std::min(lowest, lv);
  return lowest;
}
int BaseDataManager::getOpenLvDeckCard(int deckCard) const {
  return tables_->lowestLevel(&User::SvUserLvBase::deck_card, deckCard);
}
int BaseDataManager::getOpenLvSkillSize(int skillSize) const {
  return tables_->lowestLevel(&User::SvUserLvBase::skill_size, skillSize);
}

}  // namespace Vexa
