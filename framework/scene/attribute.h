#pragma once

#include "framework/scene/argument.h"
#include "platform/core/node.h"

namespace QRVFW::Scene {

class Base;

// One request for a scene. The same screen asked for twice has two ids; they are compared by address.
struct SceneID {
  std::string name;                 // "Training.Calendar"; empty when the scene was asked for by class
  const platform::ClassInfo* type;  // the scene's class

  // What scenes are told: the name, or else the full name of the class.
  const std::string& text() const { return name.empty() ? type->name : name; }
};
using SceneIDRef = std::shared_ptr<const SceneID>;

// What is played between two scenes: forward when the old one leaves, backward when the new one enters.
class ITransition {
 public:
  virtual ~ITransition() = default;
  virtual bool IsDone() const = 0;
  virtual platform::Ref<platform::Node> gameObject() const = 0;
  // Whether its object stays after a change that used it as its own transition.
  virtual bool IsStable() const = 0;
  virtual void SetStable(bool stable) = 0;
  virtual void Play(bool forward) = 0;
};

// What scenes have handed back to one that was left, in the order of their return.
using Results = std::vector<std::pair<SceneIDRef, Argument>>;

// The options of one scene change. The new scene keeps them, and the back stack holds them for scenes that
// were left.
struct Attribute {
  bool currentEndAnim = true;  // play the transition when the old scene leaves
  bool nextStartAnim = true;   // and when the new one enters
  bool unload = false;         // release unused assets between the two
  bool backable = false;       // remember the old scene on the back stack
  bool clearStack = false;     // empty the back stack when the new scene becomes current
  Argument arg;
  std::shared_ptr<Results> result = std::make_shared<Results>();
  platform::Ref<ITransition> transition;  // for this change only; none: the default one

  // On the back stack: the covered scene below an overlay, or the id of a scene to make anew.
  std::shared_ptr<Base> scene;
  SceneIDRef backID;

  static std::shared_ptr<Attribute> NoReturn() { return std::make_shared<Attribute>(); }
  static std::shared_ptr<Attribute> Backable() {
    auto attribute = NoReturn();
    attribute->backable = true;
    return attribute;
  }
  static std::shared_ptr<Attribute> NoReturnNoAnim() { return withoutAnimation(NoReturn()); }
  static std::shared_ptr<Attribute> BackableNoAnim() { return withoutAnimation(Backable()); }

 private:
  static std::shared_ptr<Attribute> withoutAnimation(std::shared_ptr<Attribute> attribute) {
    attribute->currentEndAnim = attribute->nextStartAnim = false;
    return attribute;
  }
};

}  // namespace QRVFW::Scene
