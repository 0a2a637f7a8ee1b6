/*
 * Checks the game's data for consistency before a screen or a rule can stumble over it. The merged
 * master record is turned back into JSON, so that helpers can walk it by the names of its fields:
 * at collects values, texts and isThere make sets of them, and expectRows and expectPrizes compare
 * such sets. Where several fields of one row belong together, the tests read the typed records
 * instead. The tests read the content folder but start no server. They share the cached sets and
 * the clock's lead, which the one test that moves it sets back.
 */
#include <gmock/gmock.h>

#include "framework/json/data.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/values/gzip.h"
#include "server/home/events.h"
#include "server/master.h"
#include "server/play/calendar.h"
#include "server/tables.h"
#include "server/testing/wait.h"

// The world that comes with the game: everything that a table names exists.

namespace server {
namespace {

using QRVFW::Common::Json::Data;
using QRVFW::Common::Json::toJson;
using QRVFW::Common::Json::Type;

Data parse(const std::string& json) { return Data::CreateFromJsonText(json).value(); }

// All master tables, as the client's records hold them.
const Data& world() {
  // Made from the merged record and not from the documents, so it shows only what the records
  // kept. That is what lets expectRead notice a lost field.
  static const Data tables = parse(toJson(master()));
  return tables;
}

// What stands at a path like "Chapter.drop_prize.id" in all rows. Lists stand for all that is in them.
using Found = std::vector<const Data*>;
// Takes one name off the path per dictionary. "Chapter.drop_prize.id" steps into Chapter and goes
// on with "drop_prize.id"; at "id" the min keeps substr within the text and leaves an empty path,
// which ends the walk. Lists use up no name and are opened even at the path's end, so a list of
// ids gives the ids, not the list. A missing member gives nothing.
Found at(const Data& from, std::string_view path) {
  Found found;
  if (from.JsonType() == Type::Array) {
    for (auto& item : from.List()) std::ranges::copy(at(item, path), std::back_inserter(found));
  } else if (path.empty()) {
    found.push_back(&from);
  } else if (from.JsonType() == Type::Dictionary) {
    auto name = path.substr(0, path.find('.'));
    if (auto* member = from.Find(name))
      found = at(*member, path.substr(std::min(path.size(), name.size() + 1)));
  }
  return found;
}
// As text, so that numbers and names can be compared alike; a value that stands in many rows is
// kept once.
std::set<std::string> texts(const Data& from, std::string_view path) {
  std::set<std::string> all;
  for (auto* value : at(from, path)) all.insert(value->GetString());
  return all;
}
bool isThere(const std::string& path, const std::string& key) {
  // The keys of a path are gathered when it is first asked for and kept for later tests, as
  // world() stays the same. A misspelt path gets an empty set, in which no key is ever found.
  static std::map<std::string, std::set<std::string>> known;
  auto [keys, isNew] = known.try_emplace(path);
  if (isNew) keys->second = texts(world(), path);
  return keys->second.contains(key);
}

struct Reference {
  const char* field;
  const char* names;  // the rows of a table, by this field of theirs
};
// Numbers and texts that name a row; 0 and an empty text name none.
void expectRows(const Data& from, std::initializer_list<Reference> references) {
  // The fields are looked up in `from`, the names in the master tables, so this serves for the
  // server's rules as well.
  for (auto& [field, names] : references) {
    auto named = texts(from, field);
    // Without this a misspelt field would find nothing to check and pass.
    EXPECT_FALSE(named.empty()) << field;
    for (auto& name : named) {
      if (name == "0" || name.empty()) continue;
      EXPECT_TRUE(isThere(names, name)) << field << " " << name << " isn't in " << names;
    }
  }
}

// Whether all that `source` says has arrived in `record`: no key is misspelt, no value of another type.
void expectRead(const Data& source, const Data* record, const std::string& where) {
  if (source.IsInvalid()) return;  // null: there is none
  // A failed assertion leaves this call only; the fields beside this one are still compared.
  ASSERT_TRUE(record) << where << " is no field";
  if (source.JsonType() == Type::Dictionary) {
    // Goes by the names in the source, so fields that only the record has aren't looked at here.
    for (auto& [name, value] : source.Dict()) expectRead(value, record->Find(name), where + "." + name);
  } else if (source.JsonType() == Type::Array) {
    ASSERT_EQ(record->JsonType(), Type::Array) << where;
    // Equal counts make the index below valid in both lists. It also means that a table must come
    // whole from one document: rows added by a second one would change the count.
    ASSERT_EQ(source.Count(), record->Count()) << where;
    for (int i = 0; i < source.Count(); ++i) expectRead(source.List()[i], &record->List()[i], where);
  } else if (source.JsonType() == Type::String) {
    EXPECT_EQ(source.GetString(), record->GetString()) << where;
  } else {
    // Compared at float precision, since a record that keeps a float can't give back a number like
    // 0.1 to the last digit of a double.
    EXPECT_FLOAT_EQ(source.GetDouble(), record->GetDouble()) << where;
  }
}

TEST(World, IsReadWholeByTheClientsRecords) {
  std::size_t tables = 0;
  for (auto& [type, document] : masterDocuments()) {
    Data source = parse(platform::gunzip(document.bytes).value());
    tables += source.Count();
    expectRead(source, &world(), type);
  }
  // Both numbers are needed. A table that stands in two documents would count twice in the sum but
  // once in the world, and a table that only the records know would raise the second number alone.
  // A new table changes both.
  EXPECT_EQ(tables, 38u);
  EXPECT_EQ(world().Count(), 38);
}

// The client refuses a table in which two rows have the same key.
TEST(World, RowsHaveTheirOwnKeys) {
  // Tables whose rows are told apart by something else than their id. A table that isn't listed
  // goes by id, so a new one with another key needs an entry here.
  const std::map<std::string, std::vector<std::string>> others = {
      {"CardLv", {"rarity", "lv"}},
      {"CharacterLv", {"lv"}},
      {"CharacterStyle", {"id", "level"}},
      {"Icon", {"id", "sub"}},
      {"LessonType", {"type"}},
      {"Message", {"k"}},
      {"MinigameType", {"type"}},
      {"NpcUnit", {"id", "gu"}},
      {"Rarity", {"rarity"}},
      {"TutorialFormat", {"flag"}},
      {"Url", {"k"}},
      {"UserLv", {"lv"}},
  };
  for (auto& [table, rows] : world().Dict()) {
    auto other = others.find(table);
    std::set<std::string> keys;
    for (auto& row : rows.List()) {
      std::string key;
      // The space after each part keeps keys apart: 1 and 12 give "1 12 ", 11 and 2 give "11 2 ",
      // where both would be "112" without it.
      for (auto& field : other == others.end() ? std::vector<std::string>{"id"} : other->second)
        key += row.Find(field)->GetString() + " ";
      EXPECT_TRUE(keys.insert(key).second) << table << " has two rows " << key;
    }
  }
}

TEST(World, WhatATableNamesExists) {
  expectRows(world(), {
                          {"Card.group_id", "CharacterGroup.id"},
                          {"Card.rarity", "Rarity.rarity"},
                          {"Card.recipe", "Recipe.id"},
                          {"Chapter.chara_column", "Character.id"},
                          {"Chapter.clear_info.chara_ids", "Character.id"},
                          {"Character.like_param", "CharacterParamPair.param_id"},
                          {"Character.school_id", "School.id"},
                          {"Character.unit_id", "Unit.id"},
                          {"CharacterCostume.character_id", "Character.id"},
                          {"CharacterCostume.group_id", "MinigameModel.group_id"},
                          {"CharacterGroup.list", "Character.id"},
                          {"CharacterParamPair.chara_id", "Character.id"},
                          {"CharacterSkill.mg_type", "MinigameType.type"},
                          {"CharacterSkillPack.chara", "Character.id"},
                          {"CharacterSkillPack.skill", "CharacterSkill.id"},
                          {"CharacterStyle.character_id", "Character.id"},
                          {"CharacterStyle.costume_id", "CharacterCostume.id"},
                          {"CharacterStyle.recipe_id", "Recipe.id"},
                          {"ItemMgmBoost.id", "Item.id"},
                          {"ItemMgmBoost.mgm_type", "MinigameType.type"},
                          {"LinkSkill.chara1", "Character.id"},
                          {"LinkSkill.chara2", "Character.id"},
                          {"LinkSkill.chara3", "Character.id"},
                          {"LinkSkill.chara4", "Character.id"},
                          {"LinkSkill.chara5", "Character.id"},
                          {"Minigame.cast1_model_id", "MinigameModel.group_id"},
                          {"Minigame.cast2_model_id", "MinigameModel.group_id"},
                          {"Minigame.cast3_model_id", "MinigameModel.group_id"},
                          {"Minigame.cast4_model_id", "MinigameModel.group_id"},
                          {"Minigame.cast5_model_id", "MinigameModel.group_id"},
                          {"Minigame.type", "MinigameType.type"},
                          {"NpcUnit.id", "Unit.id"},
                          {"Recipe.list.k", "Item.id"},
                          {"Story.cost_item_id", "Item.id"},
                          {"Unit.list", "CharacterGroup.id"},
                          {"Voice.chara", "Character.id"},
                      });
  // Type and program must match in the same row, which expectRows can't ask, as it looks at one
  // field at a time.
  for (auto& skill : master().LinkSkill)
    EXPECT_TRUE(std::ranges::any_of(master().Minigame, [&](auto& game) {
      return game->type == skill->minigame_type && game->program_id == skill->minigame_id;
    })) << skill->name;
}

TEST(World, PhotosTellOfTheEventsInWhichTheyHelp) {
  for (auto& event : rules<EventTable>().list) {
    // Each event is sought from the same starting point, or the leads of those before it would add
    // up.
    clockLead = 0;
    // Looked at twice: in the first minute of a round, when the photos must help, and event->days
    // days after that minute, when they must have stopped.
    for (std::int64_t later : {0 * kDay, event->days * kDay}) {
      waitForEvent(event->id);
      clockLead += later;
      std::set<int> helping;
      for (auto& ability : eventAbilities()) {
        EXPECT_TRUE(find(master().Card, ability->card_id));
        EXPECT_GT(ability->end, now());
        // The list may hold abilities that are still to come, so only those that have begun count
        // as helping; the line above has ruled out those that are over.
        if (ability->start <= now()) helping.insert(ability->card_id);
      }
      for (int photo : event->photos) EXPECT_EQ(helping.contains(photo), later == 0) << event->name;
    }
  }
  // The lead is shared by the whole process, so it must not stay for the tests that follow.
  clockLead = 0;
}

// Any object with a type and a count is a prize; those of the server's rules, too.
void expectPrizes(const Data& data, const std::string& where) {
  // Which field an id must be found in, by type of prize. Types 3 and 4 are done with before the
  // lookup; 12 has no entry, so a prize of that type fails, as does a type above 14.
  static const std::map<std::int64_t, const char*> kTables = {{1, "Card.id"},
                                                              {2, "Item.id"},
                                                              {5, "Chapter.id"},
                                                              {6, "LinkSkill.id"},
                                                              {7, "CharacterSkillPack.id"},
                                                              {8, "Voice.id"},
                                                              {9, "Story.id"},
                                                              {10, "CharacterParamPair.id"},
                                                              {11, "CharacterCostume.id"},
                                                              {13, "RankingIcon.id"},
                                                              {14, "Minigame.id"}};
  if (data.JsonType() == Type::Array)
    for (auto& item : data.List()) expectPrizes(item, where);
  if (data.JsonType() != Type::Dictionary) return;
  // Goes down first, so prizes inside other prizes are checked as well. Only names lengthen
  // `where`, not places in a list: a prize in any row of Chapter is reported as
  // "master.Chapter.drop_prize".
  for (auto& [name, value] : data.Dict()) expectPrizes(value, where + "." + name);
  auto *type = data.Find("type"), *num = data.Find("num");
  if (!type || !num) return;
  // Before the types are told apart, so the count is checked even for types that have no table.
  EXPECT_GT(num->GetLong(), 0) << where;
  if (type->GetLong() == 3 || type->GetLong() == 4) return;  // diamonds, and sets of prizes
  auto table = kTables.find(type->GetLong());
  ASSERT_NE(table, kTables.end()) << where << " has the type " << type->GetLong();
  auto* key = data.Find("id");
  // The item of whichever event is on, and the favourite parameter of an idol.
  if (!key && (where.starts_with("missions") || where.starts_with("records"))) return;
  ASSERT_TRUE(key) << where;
  std::string id = key->GetString();
  if (type->GetLong() == 7 && where.starts_with("records")) {  // the same skill for each idol
    EXPECT_TRUE(isThere("CharacterSkillPack.skill", id)) << where;
    return;
  }
  EXPECT_TRUE(isThere(table->second, id)) << where << " gives " << id << ", not in " << table->second;
}
TEST(World, PrizesExist) {
  // The first part of `where` decides about the exceptions above. The master tables get none; a
  // rules file brings its own name, so renaming missions or records would take its exceptions
  // away. Whatever lies in the folder is parsed as JSON.
  expectPrizes(world(), "master");
  for (auto& entry : std::filesystem::directory_iterator(platform::Folders::content() / "server"))
    expectPrizes(parse(platform::Files::read(entry.path()).value()), entry.path().stem().string());
}

TEST(World, HasWhatScreensCountOn) {
  // Eighteen idols in five units, each with a group of her own.
  std::map<int, int> members;
  for (auto& idol : master().Character) {
    ++members[idol->unit_id];
    auto* group = find(master().CharacterGroup, idol->id);
    ASSERT_TRUE(group);
    EXPECT_THAT(group->list, testing::ElementsAre(idol->id));
  }
  // 5 + 4 + 4 + 3 + 2 makes the eighteen. The map is ordered by unit, and an idol in a sixth unit
  // would add a pair and fail.
  EXPECT_THAT(members, testing::ElementsAre(testing::Pair(1, 5), testing::Pair(2, 4), testing::Pair(3, 4),
                                            testing::Pair(4, 3), testing::Pair(5, 2)));

  std::vector<std::string> messages = {"CP_NAME",
                                       "CP_TEXT",
                                       "CP_GET_TEXT",
                                       "PRIZE_TYPE_9_TEXT",
                                       "PRIZE_TYPE_11_TEXT",
                                       "PRIZE_TYPE_13_TEXT",
                                       "PRIZE_TYPE_14_TEXT",
                                       "EVENT_ABILITY_TEXT",
                                       "CHAPTER_TEXT_RESULT",
                                       "ANNOTATION_ADV_TO_MG",
                                       "ANNOTATION_ADV_DECK",
                                       "NOTICE_FULL_AP",
                                       "NOTICE_FULL_SP",
                                       "RES_CODE_40000"};
  // Here 12 is included, though expectPrizes knows no table for it.
  for (int type = 1; type <= 14; ++type) messages.push_back("PRIZE_TYPE_" + std::to_string(type));
  for (int page = 1; page <= 38; ++page) messages.push_back("HELP_URL_" + std::to_string(page));
  // Taken from the items themselves, so an item of a new type asks for a message of its own.
  for (auto& type : texts(world(), "Item.type")) messages.push_back("ITEM_TYPE_" + type);
  for (auto& key : messages) EXPECT_TRUE(isThere("Message.k", key)) << key;

  for (const char* item : {"1", "2", "1000", "1001"}) EXPECT_TRUE(isThere("Item.id", item)) << item;
  for (const char* url : {"1", "2", "6", "10"}) EXPECT_TRUE(isThere("Url.k", url)) << url;
  // An icon's id with its first and last sub, both included: 20005 needs six icons, 1 to 6, while
  // 0, 0 asks for the single icon with sub 0.
  for (auto [id, first, last] : {std::array{10002, 1, 5},
                                 {20001, 0, 0},
                                 {20002, 0, 0},
                                 {20003, 0, 0},
                                 {20004, 0, 0},
                                 {20005, 1, 6},
                                 {20006, 1, 3},
                                 {20007, 1, 5},
                                 {20008, 0, 0}})
    for (int sub = first; sub <= last; ++sub)
      EXPECT_TRUE(
          std::ranges::any_of(master().Icon, [&](auto& icon) { return icon->id == id && icon->sub == sub; }))
          << id << " " << sub;

  // A download screen without a tip for a new player would never be ready, nor one without its picture.
  for (int type : {1, 2})
    EXPECT_TRUE(std::ranges::any_of(master().LoadingMessage, [&](auto& tip) {
      // Rank 1 is the new player's. Only tips of type 2 must name a picture's file; for type 1 an
      // empty one will do.
      return tip->type == type && tip->rank == 1 && (type == 1 || !tip->file.empty());
    }));
  // The last step of a talk stays until an action ends it.
  for (auto& guide : master().TutorialFormat) {
    // The first step decides for the whole talk: if it is a window, the last step must have no
    // action, otherwise it must be OnGuideEnd.
    bool isWindow = guide->list[0]->guide_type == 1;
    EXPECT_EQ(guide->list.back()->action_name, isWindow ? "" : "OnGuideEnd") << guide->flag;
  }
}

// Without a model of her own an idol would stand there in her stage dress.
TEST(World, WhatIdolsWearIsThere) {
  auto models = platform::Folders::content() / "models";
  for (auto& idol : master().Character)
    for (auto& model : master().MinigameModel) {
      // Drops the leading folder and puts the idol's alias in place of "xxx": with the alias "c",
      // a body "a/xxx_b" asks for models/c_b.glb. A body without "xxx" makes replace throw, which
      // fails the test too.
      std::string body = model->body.substr(model->body.find('/') + 1);
      body.replace(body.find("xxx"), 3, idol->alias);
      EXPECT_TRUE(std::filesystem::exists(models / (body + ".glb"))) << body;
    }
  std::string pictures = platform::Files::read(platform::Folders::content() / "art/sprites.xml").value();
  for (auto& costume : master().CharacterCostume) {
    // Searched as plain text. The closing quote belongs to it, or costume 12 would be found in the
    // picture of costume 123.
    EXPECT_THAT(pictures, testing::HasSubstr("\"costume_icon/" + std::to_string(costume->id) + '"'));
    if (costume->character_id == 0) {
      EXPECT_EQ(costume->group_id, costume->id);  // one number means both
    }
  }
}

TEST(World, CardsCanReachTheirHighestLevel) {
  std::map<int, std::vector<int>> limitBreaks;  // for each level of a rarity, from the first
  for (auto& row : master().CardLv) {
    auto& levels = limitBreaks[row->rarity];
    levels.push_back(row->limitbreak);
    // The list has just grown by this row, so its size is the level the row must have: the rows of
    // a rarity have to stand in order, from 1 and without gaps. Thus level n is found at index n -
    // 1.
    EXPECT_EQ(row->lv, static_cast<int>(levels.size()));
    EXPECT_TRUE(row->lv > 1 || row->rate == 1000);
  }
  for (auto& card : master().Card) {
    auto& levels = limitBreaks[card->rarity];
    // The brackets above make an empty list for a rarity without levels; this stops before front()
    // is called on it.
    ASSERT_FALSE(levels.empty()) << card->name;
    EXPECT_EQ(levels.front(), 0);
    // The limit break a level needs may stay the same from one level to the next but never falls,
    // and by the line above the first level needs none.
    EXPECT_TRUE(std::ranges::is_sorted(levels));
    for (auto& skill : card->skill_list)
      EXPECT_LE(skill->card_lv, static_cast<int>(levels.size())) << card->name;
    EXPECT_EQ(card->param.size(), 7u);

    auto* rarity =
        std::ranges::find(master().Rarity, card->rarity, [](auto& row) { return row->rarity; })->get();
    // A step counts when it costs gold, and each such step needs one recipe: prices of 500, 900
    // and 0 ask for two.
    int priced = (rarity->gold_evo1 > 0) + (rarity->gold_evo2 > 0) + (rarity->gold_evo3 > 0);
    EXPECT_EQ(static_cast<int>(card->recipe.size()), priced) << card->name;
  }
}

TEST(World, ProgramsCanBePlayed) {
  for (auto& game : master().Minigame) {
    SCOPED_TRACE(game->name);
    auto* type =
        std::ranges::find(master().MinigameType, game->type, [](auto& row) { return row->type; })->get();
    ASSERT_EQ(type->para.size(), 7u);
    // Params are used as indexes into para. Entry 0 must be unset, so a 0 among the program's
    // params fails below. The plus param must be one that the type leaves unset, the program's own
    // params ones that it sets.
    EXPECT_FALSE(type->para[0]);
    EXPECT_FALSE(type->para[game->plus_param]);
    for (int param : game->program_param_list) EXPECT_TRUE(type->para[param]);
    bool isForFun = game->type == GameDef::MINIGAME_TYPE_VARIETY;  // three corners, no ranks
    EXPECT_EQ(game->program_param_list.size(), isForFun ? 3u : 5u);
    // One list says when, the other how much, by the same index.
    EXPECT_EQ(game->passion_up_rate_list.size(), game->passion_up_value_list.size());
    EXPECT_GE(game->apchan_up_value_list.size(), 4u);
    // With less_equal, is_sorted accepts only borders that truly rise: 0, 100, 100 fails, since
    // the second 100 is less than or equal to the first. The leading 0 makes border_c positive.
    // Variety programs only need border_s to be 0.
    std::array borders{0, game->border_c, game->border_b, game->border_a, game->border_s};
    EXPECT_TRUE(isForFun ? game->border_s == 0 : std::ranges::is_sorted(borders, std::less_equal()));
    if (game->type == 1) {
      // Three more times than params: five params need eight, in an order that never goes back.
      EXPECT_EQ(game->timing_sec_list.size(), game->program_param_list.size() + 3);
      EXPECT_TRUE(std::ranges::is_sorted(game->timing_sec_list));
      // What attr_id names depends on the type, a stage for 1 and a director for 2, so it can't
      // stand in the list of expectRows.
      EXPECT_TRUE(find(master().MinigameStage, game->attr_id));
    }
    if (game->type == 2) {
      EXPECT_TRUE(find(master().MinigameDirector, game->attr_id));
    }
  }
}

TEST(World, EveryChapterHasDaysThatLeadToItsEnd) {
  auto& calendars = rules<Calendars>();
  expectRows(parse(toJson(calendars)), {
                                           {"list.id", "Chapter.id"},
                                           {"list.after", "Chapter.id"},
                                           {"list.talk.chara_id", "Character.id"},
                                           {"list.block_list.lesson", "LessonType.type"},
                                           {"list.block_list.draw", "LessonType.type"},
                                           {"list.block_list.pair", "Character.id"},
                                           {"list.block_list.minigame_id", "Minigame.id"},
                                           {"list.block_list.item", "Item.id"},
                                           {"group_list.id", "Chapter.group"},
                                       });
  for (auto& chapter : master().Chapter) {
    SCOPED_TRACE(chapter->sub);
    EXPECT_TRUE(find(calendars.group_list, chapter->group));
    auto* calendar = find(calendars.list, chapter->id);
    ASSERT_TRUE(calendar);
    ASSERT_FALSE(calendar->block_list.empty());
    // Days are walked in the order of the list, and only the first is reached from the start. A
    // day must therefore stand behind one that leads to it: if 1 leads to 2 and 3, both have to
    // come after 1.
    std::set<int> reached = {calendar->block_list[0]->id};
    for (auto& day : calendar->block_list) {
      EXPECT_TRUE(reached.contains(day->id)) << day->sub_text;
      for (int id : day->next) {
        auto* next = find(calendar->block_list, id);
        ASSERT_TRUE(next) << day->sub_text;
        // A step goes exactly one column on, so no road can turn back or run in a circle.
        EXPECT_EQ(next->x, day->x + 1) << day->sub_text;
        reached.insert(id);
      }
      // Only the last day may lead nowhere. As the others lead on and x grows with each step,
      // whichever road a player takes ends at that day. The comparison is of pointers, not of what
      // the days hold.
      EXPECT_EQ(day->next.empty(), day == calendar->block_list.back()) << day->sub_text;
    }
    // The chapter ends with a program to play unless it says that it has none; no_mgm and the last
    // day must agree.
    EXPECT_EQ(calendar->block_list.back()->minigame_id == 0, chapter->no_mgm);
  }
}

}  // namespace
}  // namespace server
