#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/node.h"
#include "platform/render/texture.h"

namespace Vexa::Scenes::Drama {

// Lets the player choose among photos. Its template brings the frames; each has "Text", "Card", a CanvasGroup
// and an Animator.
class ChoiceFrame final : public platform::Component {
 public:
  FIELDS(frames, spacing, guard_time, selected_time)
  OPERATIONS(OnClickID)
  static constexpr const char* SHEET = "event_se";  // how it sounds, and its result
  using Pictures = std::vector<std::shared_ptr<platform::Texture>>;

  // Both lists may be shorter than that of the texts.
  void SetChoiceFrames(const std::vector<std::string>& texts, const Pictures& cards = {},
                       const std::vector<bool>& skills = {});
  void OnClickID(int index);
  void Close();

  bool IsOpen() const { return is_open; }
  bool IsChoiced() const { return choiced; }
  int ChoiceID() const { return choiced_id; }  // -1: none
  platform::Ref<platform::Node> GetChoiceFrame() const { return GetChoiceFrame(choiced_id); }
  platform::Ref<platform::Node> GetChoiceFrame(int index) const;

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  std::vector<platform::Ref<platform::Node>> frames;
  platform::Vec2 spacing{0};  // from one frame to the next
  float guard_time = 0.5f, selected_time = 1.2f, guard_t = 0, selected_t = 0;
  int choiced_id = -1;
  bool choiced = false, is_open = false;
};

}  // namespace Vexa::Scenes::Drama
