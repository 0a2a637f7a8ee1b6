#pragma once

#include <vector>

#include "platform/core/component.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::PhotoStrengthen {

// A part of a card picture that few cards in a long list need, so that it is made on first use.
class LightweightCard final : public platform::Component {
 public:
  using Nodes = std::vector<platform::Ref<platform::Node>>;
  FIELDS(obj, objList)
  // A new one below `parent`.
  platform::Ref<LightweightCard> getObj(const platform::Ref<platform::Node>& parent) const;
  // What belongs to it: the stars in their order, or the text first.
  const Nodes& getObjList() const { return objList; }

 private:
  platform::Ref<platform::Node> obj;
  Nodes objList;
};

// The parts that the cards of a list share.
class PartsList final : public platform::Component {
 public:
  FIELDS(rarityImage, evolutionImage, maskObj, editingObj, specialEffectObj, select_base)
  using Part = platform::Ref<LightweightCard>;
  Part rarityImage, evolutionImage;  // the stars before and after the bloom
  Part maskObj, editingObj;          // a cover and a caption, each with a text
  Part specialEffectObj, select_base;
};

}  // namespace Vexa::Scenes::PhotoStrengthen
