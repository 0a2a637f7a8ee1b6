#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "game/data/base_data_manager.h"

namespace Vexa::Scenes::Training::MemberProduce {

// The unit while the player puts it together: who stands in which column, and with which photos. The decks
// themselves are the player's own, among the user data. They are changed there at once; what they were like
// before is kept here, so that changes can be told, saved and taken back.
class UnitEdit {
 public:
  using Idol = std::shared_ptr<const ::HttpRequest::Chara::SvCharaBase>;
  using Column = platform::Shared<::HttpRequest::Adv::SvAdvCharaColumn>;
  using Deck = platform::Shared<::HttpRequest::Adv::SvAdvDeck>;
  using Cards = ::HttpRequest::Array<int>;
  // Which parameters count, from 1 on; the last stands for all of them.
  using Toggles = std::array<bool, 7>;

  static constexpr int CHARACTER_NUM = 5, DECK_NUM = 5, DECK_CARD_NUM = 5;
  static constexpr const char* AutoDeckName = "AUTO デッキ";

  // A deck as it was when its idol joined.
  struct charaDeckList {
    charaDeckList(int charaId, const ::HttpRequest::Adv::SvAdvDeck& deck);
    // By name and photos.
    bool isChanged(const ::HttpRequest::Adv::SvAdvDeck& deck) const;
    void restore(::HttpRequest::Adv::SvAdvDeck& deck) const;

    int charaId;
    std::int64_t uniq_id;
    Cards card_id_list;
    std::string deckName;
    int index_;
    bool is_main;
  };

  // ---- the columns

  // One with a single idol is hers; of several the player picks one.
  std::vector<Column> charaColumn;
  std::vector<Idol> idol_list;         // one for each column; none while it is empty
  std::vector<Idol> ChangedIdol_list;  // all who have been in the unit
  std::vector<int> selectedRestoreIdolID;

  void setNormalCharaColumn(const std::vector<Column>& columns);
  bool isGuest(int column) const;
  bool lists(int column, int charaId) const;
  Idol idolOf(int column) const;    // none outside the columns, too
  int columnOf(int charaId) const;  // -1: she isn't in the unit
  bool isComplete() const;          // nobody is missing
  // From now on she stands there. Her decks as they are count as unchanged when she is new.
  void join(int column, const Idol& idol);

  // ---- the decks

  // Her main one; the first when none is. It has as many places as are open. None for an idol without decks.
  static Deck mainDeck(int charaId);
  static int deckCount(int charaId);
  static int openPlaces();
  // What she plays with.
  Cards cardsOf(int charaId) const;
  // A photo that lies in another place of the deck changes places with the one that was here.
  static void putCard(::HttpRequest::Adv::SvAdvDeck& deck, int place, int cardId);

  // Whether she plays with the deck that the chapter recommends.
  bool isAutoDeck(int charaId) const;
  void setAutoDeckDic(int charaId, bool on) { isAutoDeckDic[charaId] = on; }
  void enableAutoDeck(int column, bool on);
  void SetAutoDeckParam();
  // How strong the recommended deck makes her.
  static int getAutoDeckPower(int charaId);

  // Fills her main deck with those of her photos in which the parameters add up to most.
  void recommend(int charaId, const Toggles& toggles);
  // For each column the idol whose recommended deck is strongest, and that deck. Guests with none stay away.
  void recommendAll();

  // ---- what has changed

  std::vector<charaDeckList> deckBase;
  void RecordCharaList();
  bool isDeckChange(const ::HttpRequest::Adv::SvAdvDeck& deck) const;
  struct Change {
    int charaId;
    Deck deck;
  };
  // Also the deck that has become an idol's main one, for as long as she plays with it.
  std::vector<Change> changes() const;
  // Whether the player would lose anything: a deck, a guest, or the choice with which deck an idol plays.
  bool isChanged() const { return members() != members_ || !changes().empty(); }
  void keepMembers() { members_ = members(); }
  // It has been saved as it is now.
  void keep(int charaId, const ::HttpRequest::Adv::SvAdvDeck& deck);
  void restoreDeck();

  // ---- as the server wants to know it

  Cards GetCharaList() const;  // 0 for an empty column
  Cards GetDeckList() const;   // of each of them the place of her deck; -1: the recommended one
  Cards GetCharaSelectCardList(int column) const;
  std::vector<int> GetChangedCharaList() const;

 private:
  using Members = std::vector<std::pair<int, int>>;  // idol and deck
  Members members() const;
  int deckOf(int charaId) const;  // as GetDeckList tells it
  const charaDeckList* before(const ::HttpRequest::Adv::SvAdvDeck& deck) const;
  void record(int charaId);
  void addChanged(const Idol& idol);

  std::map<int, bool> isAutoDeckDic;
  Members members_;  // as they were
};

}  // namespace Vexa::Scenes::Training::MemberProduce
