/*
 * Keeps who stands in which column and which deck each idol uses, without any display.
 * setNormalCharaColumn seats the idols of the day; join and recommendAll seat others later. The
 * decks themselves live in Context and are edited there in place, so copies are recorded in
 * deckBase: changes() compares against them, keep() renews one and restoreDeck() writes them back.
 * An idol has to be recorded before her decks are edited, or the edit becomes part of the copy.
 */
#include "game/training/unit/unit_edit.h"

#include <numeric>

#include "game/data/card_data.h"
#include "game/data/context.h"

namespace Vexa::Scenes::Training::MemberProduce {

using ::HttpRequest::Adv::SvAdvDeck;

// ---------------------------------------------------------------- a deck as it was

UnitEdit::charaDeckList::charaDeckList(int charaId, const SvAdvDeck& deck)
    : charaId(charaId),
      uniq_id(deck.uniq_id),
      card_id_list(deck.card_id_list),
      deckName(deck.name),
      index_(deck.index),
      is_main(deck.is_main) {}

// Looks at the name and cards alone. A change of main deck is judged separately in changes().
bool UnitEdit::charaDeckList::isChanged(const SvAdvDeck& deck) const {
  return deckName != deck.name || !std::ranges::equal(card_id_list, deck.card_id_list);
}

// uniq_id isn't written back: it is the key by which the deck was found.
void UnitEdit::charaDeckList::restore(SvAdvDeck& deck) const {
  deck.name = deckName;
  deck.index = index_;
  deck.is_main = is_main;
  deck.card_id_list = card_id_list;
}

// ---------------------------------------------------------------- the columns

void UnitEdit::setNormalCharaColumn(const std::vector<Column>& columns) {
  auto master = Context::data().basedata();
  charaColumn = columns;
  // Nobody could ever fill a column of idols whom the master data lacks.
  for (auto& column : charaColumn)
    if (column &&
        std::ranges::none_of(column->chara, [&](int id) { return master->GetCharaBase(id) != nullptr; }))
      column = nullptr;
  // Columns that were dropped stay in the list as null, so the index means the same column in all
  // these lists.
  idol_list.assign(columns.size(), nullptr);
  ChangedIdol_list.clear();
  selectedRestoreIdolID.assign(columns.size(), -1);
  for (int i = 0; i < static_cast<int>(columns.size()); ++i) {
    auto& column = charaColumn[i];
    if (!column) continue;
    // chara[0] exists: none_of is true for an empty list, so a column without candidates was
    // dropped above.
    int chosen = isGuest(i) ? column->pre_select : column->chara[0];
    auto idol = chosen > 0 ? master->GetCharaBase(chosen) : nullptr;
    // An idol stands in one column at most. If an earlier column has her already, this one stays
    // empty.
    if (!idol || columnOf(chosen) >= 0) continue;
    idol_list[i] = idol;
    // Added without recording her decks, unlike addChanged(). RecordCharaList() makes the copies
    // for those seated here.
    ChangedIdol_list.push_back(idol);
    if (!isGuest(i)) continue;
    selectedRestoreIdolID[i] = chosen;
    // A pre_deck of -1 stands for the automatic deck: the number becomes 0 and the flag is set.
    // With 1 it is deck 1 and the flag is cleared.
    Context::data().SetMainDeckNum(chosen, std::max(column->pre_deck, 0));
    setAutoDeckDic(chosen, column->pre_deck == -1);
  }
  SetAutoDeckParam();
}

// A column with several candidates is a guest column; with a single one the idol is fixed.
bool UnitEdit::isGuest(int column) const {
  return column >= 0 && column < static_cast<int>(charaColumn.size()) && charaColumn[column] &&
         charaColumn[column]->chara.size() > 1;
}

// The column must be in range and not null.
bool UnitEdit::lists(int column, int charaId) const {
  auto& chara = charaColumn.at(column)->chara;
  return std::ranges::find(chara, charaId) != chara.end();
}

UnitEdit::Idol UnitEdit::idolOf(int column) const {
  return column >= 0 && column < static_cast<int>(idol_list.size()) ? idol_list[column] : nullptr;
}

int UnitEdit::columnOf(int charaId) const {
  for (std::size_t i = 0; i < idol_list.size(); ++i)
    if (idol_list[i] && idol_list[i]->id == charaId) return static_cast<int>(i);
  return -1;
}

// Null columns need nobody, so they are passed over. If all are null the unit doesn't count as
// complete.
bool UnitEdit::isComplete() const {
  bool any = false;
  for (std::size_t i = 0; i < charaColumn.size(); ++i) {
    if (!charaColumn[i]) continue;
    if (!idol_list[i]) return false;
    any = true;
  }
  return any;
}

void UnitEdit::join(int column, const Idol& idol) {
  idol_list.at(column) = idol;
  addChanged(idol);
}

void UnitEdit::addChanged(const Idol& idol) {
  auto isShe = [&](auto& other) { return other->id == idol->id; };
  // Copies are made on her first arrival. Doing it again when she returns would take her edits in
  // between for the original state. She also stays in the list after leaving, so her edits are
  // still found.
  if (std::ranges::any_of(ChangedIdol_list, isShe)) return;
  ChangedIdol_list.push_back(idol);
  record(idol->id);
}

// ---------------------------------------------------------------- the decks

UnitEdit::Deck UnitEdit::mainDeck(int charaId) {
  auto& data = Context::data();
  // Asking for the main deck settles a missing choice on deck 0. The result can still be null, and
  // callers test for it.
  if (data.GetMainDeckNum(charaId) < 0) data.SetMainDeckNum(charaId, 0);
  return data.GetMainDeckList(charaId);
}

int UnitEdit::deckCount(int charaId) {
  auto decks = Context::data().GetChapterDeck(charaId);
  return decks ? std::min(DECK_NUM, static_cast<int>(decks->deck_list.size())) : 0;
}

int UnitEdit::openPlaces() {
  auto& player = Context::data().userdata().userData;
  return player ? std::clamp(player->deck_card, 0, DECK_CARD_NUM) : 0;
}

UnitEdit::Cards UnitEdit::cardsOf(int charaId) const {
  if (isAutoDeck(charaId)) return Context::data().userdata().GetAutoDeck(charaId);
  auto deck = mainDeck(charaId);
  return deck ? deck->card_id_list : Cards();
}

// Puts a card into a place without doubling it. If the deck holds it elsewhere, the two places
// swap: in {11, 12, 0}, putting 12 into place 0 gives {12, 11, 0}. A place past the end first
// lengthens the list.
void UnitEdit::putCard(SvAdvDeck& deck, int place, int cardId) {
  auto& cards = deck.card_id_list;
  if (place < static_cast<int>(cards.size()) && cards[place] == cardId) return;
  if (place >= static_cast<int>(cards.size())) cards.resize(place + 1);
  auto* other = std::ranges::find(cards, cardId);
  if (other != cards.end()) *other = cards[place];
  cards[place] = cardId;
}

bool UnitEdit::isAutoDeck(int charaId) const {
  auto found = isAutoDeckDic.find(charaId);
  return found != isAutoDeckDic.end() && found->second;
}

void UnitEdit::enableAutoDeck(int column, bool on) {
  if (auto idol = idolOf(column)) setAutoDeckDic(idol->id, on);
}

void UnitEdit::SetAutoDeckParam() {
  for (std::size_t i = 0; i < idol_list.size(); ++i)
    if (idol_list[i] && charaColumn[i])
      isAutoDeckDic.emplace(idol_list[i]->id,
                            charaColumn[i]->pre_select != -1 && charaColumn[i]->pre_deck == -1);
}

int UnitEdit::getAutoDeckPower(int charaId) {
  Cards deck = Context::data().userdata().GetAutoDeck(charaId);
  int power = 0;
  // Photos in places the player hasn't opened yet don't count.
  for (int i = 0; i < std::min<int>(openPlaces(), static_cast<int>(deck.size())); ++i)
    if (auto card = deck[i] > 0 ? CardData::getByBaseId(deck[i]) : nullptr)
      power = std::accumulate(card->param.begin(), card->param.end(), power);
  return power;
}

void UnitEdit::recommend(int charaId, const Toggles& toggles) {
  auto deck = mainDeck(charaId);
  if (!deck) return;
  struct Candidate {
    int card, score, rarity;
  };
  std::vector<Candidate> ranking;
  for (auto& card : CardData::getListByIdolId(charaId)) {
    int score = 0;
    // Parameter 0 is left out, so toggle 0 belongs to parameter 1. The last toggle stands for all
    // of them.
    for (std::size_t parameter = 1; parameter < toggles.size() && parameter < card->param.size(); ++parameter)
      if (toggles[parameter - 1] || toggles.back()) score += card->param[parameter];
    ranking.push_back({card->base_data->id, score, card->base_data->rarity});
  }
  // Equal scores go by rarity, and equal rarity keeps the order of the list, so the same cards
  // give the same deck again.
  std::ranges::stable_sort(
      ranking, [](auto& a, auto& b) { return a.score != b.score ? a.score > b.score : a.rarity > b.rarity; });
  std::size_t places = openPlaces();
  // The list is lengthened but never cut, so entries behind the open places are kept.
  if (deck->card_id_list.size() < places) deck->card_id_list.resize(places);
  // With fewer photos than places the rest become 0, which clears what was there.
  for (std::size_t i = 0; i < places; ++i) deck->card_id_list[i] = i < ranking.size() ? ranking[i].card : 0;
  setAutoDeckDic(charaId, false);
}

void UnitEdit::recommendAll() {
  // Fixed idols are taken before any guest is picked, so a guest column that comes earlier can't
  // claim one of them.
  std::vector<int> taken;
  for (auto& column : charaColumn)
    if (column && column->chara.size() == 1) taken.push_back(column->chara[0]);
  for (int i = 0; i < static_cast<int>(charaColumn.size()); ++i) {
    idol_list[i] = nullptr;
    if (!charaColumn[i]) continue;
    int best = isGuest(i) ? 0 : charaColumn[i]->chara[0], strongest = 0;
    if (isGuest(i)) {
      for (int candidate : charaColumn[i]->chara) {
        if (std::ranges::find(taken, candidate) != taken.end()) continue;
        // The first of two equals wins. A candidate whose automatic deck has no power isn't
        // picked, so a column may stay empty.
        if (int power = getAutoDeckPower(candidate); power > strongest) strongest = power, best = candidate;
      }
      taken.push_back(best);
    }
    auto idol = best > 0 ? Context::data().basedata()->GetCharaBase(best) : nullptr;
    if (!idol) continue;
    // Comes before the deck is switched, so that a newcomer's decks are recorded as they were.
    join(i, idol);
    selectedRestoreIdolID[i] = best;
    Context::data().SetMainDeckNum(best, 0);
    setAutoDeckDic(best, true);
  }
}

// ---------------------------------------------------------------- what has changed

void UnitEdit::record(int charaId) {
  mainDeck(charaId);  // there is one from now on
  if (auto decks = Context::data().GetChapterDeck(charaId))
    for (auto& deck : decks->deck_list)
      if (deck) deckBase.emplace_back(charaId, *deck);
}

void UnitEdit::RecordCharaList() {
  deckBase.clear();
  for (auto& idol : ChangedIdol_list) record(idol->id);
  keepMembers();
}

UnitEdit::Members UnitEdit::members() const {
  Members chosen;
  for (auto& idol : idol_list) {
    // An empty column counts as idol 0 with deck -1.
    int id = idol ? idol->id : 0;
    chosen.emplace_back(id, deckOf(id));
  }
  return chosen;
}

// The pointer goes into deckBase and is good until record() or keep() changes that list.
const UnitEdit::charaDeckList* UnitEdit::before(const SvAdvDeck& deck) const {
  auto found = std::ranges::find(deckBase, deck.uniq_id, &charaDeckList::uniq_id);
  return found == deckBase.end() ? nullptr : &*found;
}

bool UnitEdit::isDeckChange(const SvAdvDeck& deck) const {
  // With no copies at all, everything counts as changed; once there are some, a deck without a
  // copy counts as unchanged.
  if (deckBase.empty()) return true;
  auto* then = before(deck);
  return then && then->isChanged(deck);
}

std::vector<UnitEdit::Change> UnitEdit::changes() const {
  std::vector<Change> found;
  auto isNewMain = [this](int id, const SvAdvDeck& deck) {
    auto* then = before(deck);
    // Reports the deck that has become the main one, not the one that was. While the automatic
    // deck is in use the choice doesn't matter.
    return deck.is_main && then && !then->is_main && !isAutoDeck(id);
  };
  for (int id : GetChangedCharaList())
    if (auto decks = Context::data().GetChapterDeck(id))
      for (auto& deck : decks->deck_list)
        if (deck && (isDeckChange(*deck) || isNewMain(id, *deck))) found.push_back({id, deck});
  return found;
}

// Makes the present state of this deck the one to compare with. If it is the main deck, the copies
// of her others lose that mark: otherwise, after keeping deck 1, a return to deck 0 would find it
// marked as main already and go unreported.
void UnitEdit::keep(int charaId, const SvAdvDeck& deck) {
  std::erase_if(deckBase, [&](auto& then) { return then.uniq_id == deck.uniq_id; });
  for (auto& other : deckBase)
    if (deck.is_main && other.charaId == charaId) other.is_main = false;
  deckBase.emplace_back(charaId, deck);
}

// Goes through the decks of all idols, but touches those with a copy alone. Columns and automatic
// flags stay as they are.
void UnitEdit::restoreDeck() {
  for (auto& decks : Context::data().userdata().chapter_deck)
    if (decks)
      for (auto& deck : decks->deck_list)
        if (auto* then = deck ? before(*deck) : nullptr) then->restore(*deck);
}

// ---------------------------------------------------------------- as the server wants to know it

UnitEdit::Cards UnitEdit::GetCharaList() const {
  // An idol is listed once, while each empty column adds its own 0: idol 1, empty, idol 3, empty
  // gives 1, 0, 3, 0.
  Cards list(0);
  for (auto& idol : idol_list)
    if (!idol || std::ranges::find(list, idol->id) == list.end()) list.push_back(idol ? idol->id : 0);
  return list;
}

// The same -1 that pre_deck uses for the automatic deck; it also stands for nobody.
int UnitEdit::deckOf(int charaId) const {
  return charaId == 0 || isAutoDeck(charaId) ? -1 : Context::data().GetMainDeckNum(charaId);
}

// Runs parallel to GetCharaList(): entry i is the deck of idol i there.
UnitEdit::Cards UnitEdit::GetDeckList() const {
  Cards list(0);
  for (int id : GetCharaList()) list.push_back(deckOf(id));
  return list;
}

UnitEdit::Cards UnitEdit::GetCharaSelectCardList(int column) const {
  auto idol = idolOf(column);
  return idol ? cardsOf(idol->id) : Cards();
}

std::vector<int> UnitEdit::GetChangedCharaList() const {
  std::vector<int> list;
  for (auto& idol : ChangedIdol_list)
    if (std::ranges::find(list, idol->id) == list.end()) list.push_back(idol->id);
  return list;
}

}  // namespace Vexa::Scenes::Training::MemberProduce
