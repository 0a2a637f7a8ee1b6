#pragma once

#include <map>

#include "game/album/album_page.h"
#include "game/album/story_list.h"
#include "game/data/chara_data.h"
#include "game/data/idol_codes.h"
#include "game/ui/cards/card_image.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// The stories of photos: the idols, the photos of one, and what can be read of a photo. Photos with several
// idols are found at each of them.
class PhotoEpisodeChapter final : public AlbumPage {
 public:
  static constexpr int MAX_CHARACTER = IdolCodes::kCount;
  static constexpr int MIN_RARITY = 3;  // the stars that a photo with stories has
  FIELDS(PhotoTopPage, PhotoPageCatalog, PhotoEpisodeListPanel, idolRows, photoRows, catalogTitle, figure,
         EpisodePanel, story_rank, StoryRnakNum, StoryRankMax, title, subtitle, list)

  void SetEpisodeView() override;
  void SetEpisodeCharacter();  // the photos of the chosen idol
  void SetEpisodeCapterList() override;
  void ClearContent() { dropChoice(); }  // a tab was pressed. The lists are made anew when they are opened

  // ---- what the scene hands over

  CardData::List epRes;  // the player's photos
  ::HttpRequest::Records<::HttpRequest::Story::SvStoryCardTopBadge> resCardTop;
  ::HttpRequest::Records<::HttpRequest::Story::SvStoryCardSelect> resCardSecond;
  ::HttpRequest::Records<::HttpRequest::Story::SvStoryCard> resCardTherd;

  platform::Callback<> onClickStartCardStorySecond;  // an idol was chosen
  platform::Callback<> onClickStartEpisodeCard;      // a photo was chosen
  platform::Callback<> onClickGoChapter;             // to where a locked story opens

  // ---- what was chosen

  int SelectCharaGroupNo = 0;
  CardData::Ref SelectCardData;
  int SelectCardEpisodeRank = 0;

  void update() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  using Picture = platform::Ref<Common::UI::CardImage::View>;
  void showPage(const NodeRef& page);
  void addIdol(const CharaData& idol);
  CardData::List photosOfIdol() const;
  CardData::Ref owned(int baseId) const;
  void choose(int baseId, const Picture& picture);
  void dropChoice();
  void showPicture(const CardData& card);
  void showRank(const CardData& card);

  NodeRef PhotoTopPage, PhotoPageCatalog, PhotoEpisodeListPanel;  // of which one is shown
  NodeRef idolRows, photoRows;
  platform::Ref<platform::Text> catalogTitle;
  platform::Ref<platform::RawImage> figure;  // the idol beside her photos
  NodeRef EpisodePanel;                      // where the photo stands beside its stories
  Common::UI::CardImage::View::hartObj story_rank;
  platform::Ref<platform::Text> StoryRnakNum, StoryRankMax, title, subtitle;
  platform::Ref<StoryList> list;

  std::map<int, NodeRef> PhotoNewBadge;  // by idol; empty before their list is built
  // The photo that was tapped shows its frame for a moment before its stories are asked for.
  Picture chosen_;
  float wait_ = 0;
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
