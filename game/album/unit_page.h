#pragma once

#include "game/album/album_page.h"
#include "game/album/story_list.h"

namespace Vexa::Scenes::EpisodeChapter::UI {

// The stories of the units: the five, and what can be read of one.
class UnitEpisodeChapter final : public AlbumPage {
 public:
  static constexpr int MAX_UNIT = 5;
  FIELDS(UnitTopPage, UnitEpisodeListPanel, UnitEpisodePanel, UnitSelectSpritePanel, title, list)

  void SetEpisodeView() override;
  void SetEpisodeCapterList() override;

  // ---- what the scene hands over

  ::HttpRequest::Records<::HttpRequest::Story::SvStoryUnitTopBadge> resUnitTop;
  void SetUnitData(const ::HttpRequest::Story::StoryUnitSelectResponse& reply) { resUnitData = reply.story; }

  platform::Callback<> onClickStartEpisodeUnit;  // a unit was chosen
  platform::Callback<> onClickGoChapter;         // to where a locked story opens

  // ---- what was chosen

  int selectUnitId = 0, selectUnitStoryId = 0;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  void buildUnits();

  NodeRef UnitTopPage, UnitEpisodeListPanel;
  std::vector<NodeRef> UnitEpisodePanel;  // by unit
  std::vector<NodeRef> UnitNewBadge;      // the marks on them; empty before they are built
  platform::Ref<platform::RawImage> UnitSelectSpritePanel;
  platform::Ref<platform::Text> title;
  platform::Ref<StoryList> list;

  ::HttpRequest::Records<::HttpRequest::Story::SvStoryUnit> resUnitData;
};

}  // namespace Vexa::Scenes::EpisodeChapter::UI
