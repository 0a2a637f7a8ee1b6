#pragma once

#include <vector>

#include "platform/core/component.h"

namespace Vexa::Scenes::MiniGame::Common {

// Stands on the word of a rating, and adds to it what a skill did.
class MGSkillEffect final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  enum class EffectType : std::int32_t { Passion, AppeChan, Live, Action, Max };
  FIELDS(mEffectNull)

  static void Initialize();
  static void Initialize(std::vector<Node> list) { templates = std::move(list); }
  static void Dispose() { templates.clear(); }
  void SetEffect(EffectType type);
  void SetEffect(int type) { SetEffect(static_cast<EffectType>(type)); }

 private:
  static inline std::vector<Node> templates;
  Node mEffectNull;
};

// The words that rate what the player did. Each goes by itself.
class MGResultEffect {
 public:
  using Node = platform::Ref<platform::Node>;
  enum class EffectType : std::int32_t { Excellent, Good, OK, Bad, Miss };

  // Reads them, and those of MGSkillEffect.
  static void Initialize();
  static void Dispose();
  // At the place of `pos`. None before Initialize.
  static Node ShowEffetc(EffectType type, const Node& parent, const Node& pos, bool skill = false,
                         MGSkillEffect::EffectType efftype = MGSkillEffect::EffectType::Passion);

 private:
  static inline std::vector<Node> templates;
};

}  // namespace Vexa::Scenes::MiniGame::Common
