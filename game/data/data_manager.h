#pragma once

#include <memory>
#include <vector>

#include "framework/core/thread_pool.h"
#include "game/data/base_data_manager.h"

namespace Vexa {

// The player's working data.
class UserDataManager {
 public:
  platform::Shared<HttpRequest::User::SvUser> userData;
  platform::Shared<const HttpRequest::Adv::SvAdvChapterBase> chapter_base_current;
  std::vector<platform::Shared<HttpRequest::Adv::SvAdvCharaColumn>> chapter_idol_column;
  platform::Shared<HttpRequest::Adv::SvAdvRecommendDeck> chapter_free_deck;
  HttpRequest::Records<HttpRequest::Adv::SvAdvCharaDeck> chapter_deck;  // all decks, by idol

  void SetCurrentChapter(int chapterId);
  void SetChapterCharaColumn(const HttpRequest::Records<HttpRequest::Adv::SvAdvCharaColumn>& columns);
  void SetChapterFreeDeck(platform::Shared<HttpRequest::Adv::SvAdvRecommendDeck> deck) {
    chapter_free_deck = std::move(deck);
  }
  // The cards of the idol's automatic deck; null when she has none.
  HttpRequest::Array<int> GetAutoDeck(int charaId) const;
};

// All that is loaded at the start and dropped at a return to the title:
//   auto card = Context::data().basedata()->GetCardBase(id);
class DataManager {
 public:
  // Made when they are first asked for. Whoever works on another thread keeps the registry that it was given.
  const std::shared_ptr<BaseDataManager>& basedata();
  UserDataManager& userdata();
  void Clear();

  // Reads a document of master data and merges it into the registry of now, on the worker pool. The result
  // has failed when the document is broken or names a record twice.
  std::shared_ptr<QRVFW::Thread::AsyncResult<>> mergeBaseData(std::string json);

  // ---- the decks of an idol, one of which is the main one

  platform::Shared<HttpRequest::Adv::SvAdvCharaDeck> GetChapterDeck(int charaId);
  platform::Shared<HttpRequest::Adv::SvAdvDeck> GetMainDeckList(int charaId);
  int GetMainDeckNum(int charaId);  // -1: none
  void SetMainDeckNum(int charaId, int num);

 private:
  std::shared_ptr<BaseDataManager> basedata_;
  std::unique_ptr<UserDataManager> userdata_;
};

}  // namespace Vexa
