#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/api/records/util.h"
#include "game/ui/animation/simple_anim_view.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI::DownloadFull {

// Fills the screen during a download: a tip, with a photo card or a background. The player can tap through
// the tips about cards.
class View final : public SimpleAnimView {
 public:
  FIELDS_AFTER(SimpleAnimView, tips_title, tips_text, obj_bg, obj_card, image_card, tipsTapIcon)

  // Its first picture is there, or can't be had.
  bool IsInitialized() const { return _bg_loaded; }
  // The next tip; the first one at random, of any type for -1.
  void SetStatus(int loadingType);
  // The picture comes with the first tip and stays.
  void SetStatus(const std::string& title, const std::string& text, const std::string& bg_file,
                 const std::string& card_file);
  void SetText(const std::string& title, const std::string& text);

  // The base id of the photo card that the home screen showed last.
  static inline std::function<int()> homeCard = [] { return 0; };

  void awake() override;
  void update() override;

 private:
  using Tip = platform::Shared<const HttpRequest::Util::SvLoadingMessageBase>;
  static constexpr int kCardTip = 1, kBackgroundTip = 2;
  Tip choose(int loadingType) const;
  void showBackground(const std::string& file);
  void showCard(const std::string& file);

  platform::Ref<platform::Text> tips_title;
  platform::Ref<QRVFW::uGUI::TextHyphenation> tips_text;
  platform::Ref<platform::Node> obj_bg, obj_card, tipsTapIcon;
  platform::Ref<platform::RawImage> image_card;
  Tip dispMessage;
  bool _bg_loaded = false;
};

}  // namespace Vexa::Common::UI::DownloadFull
