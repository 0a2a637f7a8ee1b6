#pragma once

#include <vector>

#include "platform/core/node.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::Common {

class ScoreNumEffect;

// A scoring as the player sees it: points fly from each idol to the gauge, numbers pop up, then the total. It
// tells the total and goes.
class ScoreEffect final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Picture = std::shared_ptr<platform::Sprite>;
  FIELDS(mKanseiEffect, mNumPrefab, mNumEffect_Null, mKanseiTime, mTime)

  // What one idol gives, from where to where.
  struct Data {
    platform::Vec3 mPos{0}, mEndPos{0};
    int mNum = 0, mNumSub = 0, mNumPassion = 0, mNumSkill = 0;
    Picture mBaseIconImage{}, mSubIconImage{};  // of the main and the further parameter
    bool isDrama = false;                       // they fly higher
  };

  // The balls; the games ask for them while they load.
  static void LoadData();
  static void Dispose() { mTamaEffectPrf = nullptr; }

  // Where the total shows.
  void SetEffectNull(const Node& anchor) { mNumEffect_Null = anchor; }
  // Where the idols' numbers show; at the total's place without.
  void SetNumberRoot(const Node& root) { numberRoot_ = root; }
  // `endact` gets `num` + `skillnum`. Each idol gives two volleys of `tamanum` balls; `kanse`: cheers first.
  void SetData(std::vector<Data> data, int num, platform::Callback<int> endact, int tamanum = 5,
               bool kanse = false, int skillnum = 0);

  void update() override;

 private:
  enum class Mode : std::int32_t { Non, Kansei, Tama, SkillNum, End, Max };
  // A ball on its way.
  struct HelmeatParam {
    static constexpr float kFlight = 0.5f;  // seconds
    platform::Vec3 mStart, mStartVec, mEnd, mEndVec;
    Node mObj;
    float mCount = 0;
    platform::Vec3 place() const;
  };
  void fire();
  bool fly();
  void showTotal();
  platform::Routine volley(Data data);
  platform::Ref<ScoreNumEffect> makeNumber(const Node& parent);

  static inline Node mTamaEffectPrf;
  Node mKanseiEffect, mNumPrefab, mNumEffect_Null, numberRoot_;
  platform::Ref<ScoreNumEffect> mNumEffect;
  float mKanseiTime = 1.5f, mTime = 1.5f;  // of the cheers and of the flight
  float mCount = 0, mBulletCount = 0;
  int mTamaNum = 5, mBulletNo = 0, mNum = 0, mSkillNum = 0;
  std::vector<Data> mData;
  std::vector<HelmeatParam> mElmeatParam;
  platform::Callback<int> mEndAct;
  Mode mMode = Mode::Non;
};

// A number that pops up, counts what was added to it, and goes.
class ScoreNumEffect final : public platform::Component {
 public:
  FIELDS(mTime, mBaseNumText, mSubNumText, mPassionNumText, mSkillNumText, mIcon, mIconSub)
  float mTime = 1;

  void SetNumber(int no, int no2, int passionnum, int skillnum, const ScoreEffect::Picture& sprite = {},
                 const ScoreEffect::Picture& sub = {});
  void SetNumber(const ScoreEffect::Data& data) {
    SetNumber(data.mNum, data.mNumSub, data.mNumPassion, data.mNumSkill, data.mBaseIconImage,
              data.mSubIconImage);
  }
  void update() override;

 private:
  platform::Routine countUp(int from, int add);
  float mCount = 0;
  // The texts of what is added stand in an object of their own each.
  platform::Ref<platform::Text> mBaseNumText, mSubNumText, mPassionNumText, mSkillNumText;
  platform::Ref<platform::Image> mIcon, mIconSub;
};

}  // namespace Vexa::Scenes::MiniGame::Common
