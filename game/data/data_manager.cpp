/*
 * Holds the master data and the player's working data behind one container and answers questions
 * about decks. Both halves are made at the first request and dropped by Clear(), after which the
 * next request makes empty ones. Master data is shared, so a worker can hold it safely over a
 * return to the title, while the player's data belongs to the container alone.
 */
#include "game/data/data_manager.h"

#include "framework/json/record.h"
#include "game/api/play/chapter_list.h"
#include "game/data/context.h"

namespace Vexa {

using namespace HttpRequest;

namespace {
// Joined before main() runs. The lambda asks for the registry at each call, so it finds the new
// one after a Clear().
const bool kJoined = (
    Adv::SvAdvChapterSelement::FindChapter =
        [](int id) { return Context::data().basedata()->GetChapterData(id); },
    true);
}  // namespace

// ---------------------------------------------------------------- the player's working data

void UserDataManager::SetCurrentChapter(int chapterId) {
  // An id is looked up in the registry of now, so the master data has to be merged first.
  chapter_base_current = Context::data().basedata()->GetChapterData(chapterId);
}

void UserDataManager::SetChapterCharaColumn(const Records<Adv::SvAdvCharaColumn>& columns) {
  chapter_idol_column.assign(columns.begin(), columns.end());
}

// The first column for the idol counts; null columns are passed over.
Array<int> UserDataManager::GetAutoDeck(int charaId) const {
  if (chapter_free_deck)
    for (auto& column : chapter_free_deck->columns)
      if (column && column->chara_id == charaId) return column->card_id_list;
  return {};
}

// ---------------------------------------------------------------- the container

const std::shared_ptr<BaseDataManager>& DataManager::basedata() {
  if (!basedata_) basedata_ = std::make_shared<BaseDataManager>();
  return basedata_;
}

UserDataManager& DataManager::userdata() {
  if (!userdata_) userdata_ = std::make_unique<UserDataManager>();
  return *userdata_;
}

// References from userdata() end here. A registry that someone else still holds lives on, but
// basedata() no longer gives it out.
void DataManager::Clear() {
  basedata_.reset();
  userdata_.reset();
}

// Once the registry has been dropped, its documents are of no use: their texts would mix with the new ones.
std::shared_ptr<QRVFW::Thread::AsyncResult<>> DataManager::mergeBaseData(std::string json) {
  // The registry is fetched here, on the caller's thread, and the job gets only a weak pointer to
  // it. A Clear() in the meantime can thus free it, and the job then merges nothing.
  return QRVFW::Thread::ThreadPool::Invoke(
      [wanted = std::weak_ptr(basedata()), json = std::move(json)]() mutable {
        // Read before the registry is locked, so that a long text doesn't keep a dropped one
        // alive.
        auto document = QRVFW::Common::Json::readRecord<BaseData::SvBaseData>(std::move(json));
        if (auto registry = wanted.lock()) registry->merge(*document);
      });
}

platform::Shared<Adv::SvAdvCharaDeck> DataManager::GetChapterDeck(int charaId) {
  for (auto& deck : userdata().chapter_deck)
    if (deck && deck->chara_id == charaId) return deck;
  return {};
}

platform::Shared<Adv::SvAdvDeck> DataManager::GetMainDeckList(int charaId) {
  int num = GetMainDeckNum(charaId);
  // An index of 0 or more means that the idol's deck was found, so the pointer isn't null here.
  return num < 0 ? nullptr : GetChapterDeck(charaId)->deck_list[num];
}

// The result is an index into deck_list, null entries included: with the main deck second it is 1.
int DataManager::GetMainDeckNum(int charaId) {
  if (auto deck = GetChapterDeck(charaId))
    for (int i = 0; i < static_cast<int>(deck->deck_list.size()); ++i)
      if (deck->deck_list[i] && deck->deck_list[i]->is_main) return i;
  return -1;
}

// Marks the deck at `num` and unmarks the others, so at most one is main. An index that fits none,
// such as -1, leaves the idol without one.
void DataManager::SetMainDeckNum(int charaId, int num) {
  if (auto deck = GetChapterDeck(charaId))
    for (int i = 0; i < static_cast<int>(deck->deck_list.size()); ++i)
      if (deck->deck_list[i]) deck->deck_list[i]->is_main = i == num;
}

}  // namespace Vexa
