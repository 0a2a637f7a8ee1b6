#pragma once

#include "game/data/chara_data.h"
#include "game/styling/parts/styles.h"
#include "game/ui/idols/idol_icon.h"

namespace Vexa::Scenes::Styling {

// An idol to choose, with a mark when one of her styles can rise or her wardrobe has something new.
class StylingCharacterIcon final : public platform::Component {
 public:
  FIELDS(charaIconTemplate, charaIconBase, badgeBase)
  using Icon = Vexa::Common::UI::SDCharaIconView::SDCharaIconView;

  static platform::Ref<StylingCharacterIcon> Create(const platform::Ref<platform::Node>& parent);
  // `clicked` gets the idol's id. Without data she has no mark.
  void Setup(const CharaData& idol, const UI::ViewData* data, platform::Callback<int> clicked);
  void Setup(const CharaData& idol, platform::Callback<int> clicked) {
    Setup(idol, nullptr, std::move(clicked));
  }
  void SetActiveBadge(bool isActive);
  const platform::Ref<Icon>& charaIcon() const { return charaIcon_; }
  bool isBadge() const { return isBadge_; }

 private:
  platform::Ref<platform::Node> charaIconTemplate, charaIconBase, badgeBase, badgeObj;
  platform::Ref<Icon> charaIcon_;
  bool isBadge_ = false;
};

}  // namespace Vexa::Scenes::Styling
