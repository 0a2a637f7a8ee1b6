/*
 * Fills the master data, the player's cards and the decks with a small fixed world for tests of
 * the unit screen. fill() puts the data into the shared Context and CardData, and columnsOf()
 * turns a short JSON array into the columns that UnitEdit takes.
 */
#pragma once

#include "framework/core/time.h"
#include "framework/json/record.h"
#include "game/api/play/event_start.h"
#include "game/data/card_data.h"
#include "game/data/context.h"
#include "game/data/testing/master_data.h"

namespace Vexa::Scenes::Training::MemberProduce {

// Four idols with two decks each, of which three places are open. Idol 1 has four photos, 2 none; 3 and 4
// have what is recommended for them.
struct UnitWorld {
  // After the loop's reset.
  static void fill() {
    platform::Node::create("boot")->add<QRVFW::Common::Time::Manager>();
    // There is no card group for idol 2, which is why she has no photos. The first figure in each
    // param is 0; recommend() starts at the second.
    addMasterData(R"({
      "Character":[{"id":1,"name":"汐音","alias":"a1","unit_id":1}, {"id":2,"name":"つづみ","alias":"a2","unit_id":1},
                   {"id":3,"name":"硯","alias":"a3","unit_id":1}, {"id":4,"name":"とばり","alias":"d1","unit_id":4}],
      "CharacterGroup":[{"id":1,"list":[1]}, {"id":3,"list":[3]}, {"id":4,"list":[4]}],
      "Card":[{"id":11,"group_id":1,"rarity":1,"param":[0,9,1]}, {"id":12,"group_id":1,"rarity":1,"param":[0,2,8]},
              {"id":13,"group_id":1,"rarity":2,"param":[0,5,6]}, {"id":14,"group_id":1,"rarity":2,"param":[0,3,6]},
              {"id":31,"group_id":3,"rarity":1,"param":[0,10,20]}, {"id":32,"group_id":3,"rarity":1,"param":[0,500]},
              {"id":41,"group_id":4,"rarity":1,"param":[0,60]}, {"id":42,"group_id":4,"rarity":1,"param":[0,1]}],
      "CardLv":[{"rarity":1,"lv":1,"rate":1000}, {"rarity":2,"lv":1,"rate":1000}],
      "UserLv":[{"lv":1,"deck_card":2}, {"lv":3,"deck_card":3}, {"lv":8,"deck_card":4}, {"lv":15,"deck_card":5}]})");
    // Cards are kept statically, so those of an earlier test have to go first.
    CardData::DataClear();
    for (int id : {11, 12, 13, 14, 31, 32, 41, 42}) {
      auto card = std::make_shared<::HttpRequest::Card::SvCard>();
      card->base_id = id;
      card->lv = card->num = 1;
      CardData::update(card);
    }
    auto& user = Context::data().userdata();
    user.userData = std::make_shared<::HttpRequest::User::SvUser>();
    user.userData->deck_card = 3;
    user.chapter_deck = {};
    for (int idol = 1; idol <= 4; ++idol) {
      auto decks = std::make_shared<::HttpRequest::Adv::SvAdvCharaDeck>();
      decks->chara_id = idol;
      for (int i = 0; i < 2; ++i) {
        auto deck = std::make_shared<::HttpRequest::Adv::SvAdvDeck>();
        // Gives 10 and 11 for idol 1 up to 40 and 41 for idol 4. They must differ across idols,
        // since UnitEdit finds a recorded deck by this id alone.
        deck->uniq_id = idol * 10 + i;
        deck->index = i;
        deck->is_main = i == 0 && idol != 2;  // nobody has said which is hers
        deck->name = "デッキ" + std::to_string(i + 1);
        // The first deck of idol 1 holds two photos and an empty place. The round brackets in the
        // other case make three empty places, not one card with the id 3.
        deck->card_id_list =
            idol == 1 && i == 0 ? ::HttpRequest::Array<int>{11, 12, 0} : ::HttpRequest::Array<int>(3);
        decks->deck_list.push_back(deck);
      }
      user.chapter_deck.push_back(decks);
    }
    // The list for idol 3 holds the awkward cases: 99 is no card of this world, 0 is an empty
    // place, and 32 with its high figure stands fourth, behind the three open places.
    user.SetChapterFreeDeck(QRVFW::Common::Json::readRecord<::HttpRequest::Adv::SvAdvRecommendDeck>(
        R"({"columns":[null, {"chara_id":1,"card_id_list":[11]}, {"chara_id":3,"card_id_list":[31,99,0,32]},
                       {"chara_id":4,"card_id_list":[41,42]}]})"));
  }
  static std::vector<platform::Shared<::HttpRequest::Adv::SvAdvCharaColumn>> columnsOf(
      const std::string& json) {
    // The record reader is given an object, so the array is wrapped as the chara_column of a deck
    // edit.
    auto edit = QRVFW::Common::Json::readRecord<::HttpRequest::Adv::SvAdvDeckEdit>(R"({"chara_column":)" +
                                                                                   json + "}");
    return {edit->chara_column.begin(), edit->chara_column.end()};
  }
};

}  // namespace Vexa::Scenes::Training::MemberProduce
