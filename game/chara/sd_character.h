#pragma once

#include <memory>

#include "game/chara/combine_mesh.h"
#include "game/chara/sd_chara_data.h"
#include "game/data/hooks.h"
#include "platform/animation/animator.h"

class CatEyeController;

namespace Vexa::Common {

// A small 3D idol, made from "Prefabs/Common/SDCharacter":
//
//   auto idol = SDCharacter::Create(stage);
//   idol->LoadData(groupId, charaId, 0, "Single.controller", {this, [this] { begin(); }});
//
// Her parts come from bundles. One that can't be had is left out, with a log line, and she is shown all the
// same.
class SDCharacter final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  // A copy of her knows its own figure.
  FIELDS(mParticle, m_body, m_face, m_hair, mCharId, mModelId, mPosId, mBase, mAnimator, mCatEyeController,
         EyeTargetNameNode, EffectTargetNameNode, mMeshList, IsLoadEnd)

  static constexpr const char* LoadGroup = "SDChara";
  // Where the parts lie. A viewer may look elsewhere for a while.
  static inline std::string gModelPath = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/chara/";

  static platform::Ref<SDCharacter> Create(const Node& parent);

  // ---- who wears what

  static void SetSeverData(const DataHooks::ModelTable& models);
  static std::vector<int> GetModelListKey();  // the groups

  // ---- loading; `act` comes once, in a later frame, when she is shown. A new request takes the place of the
  // last.

  // `tmpdata` gets the names of her parts.
  void LoadData(int groupid, int charano, int posId, const std::string& controlerName,
                platform::Callback<> act = {}, SDCharaFilenameData* tmpdata = nullptr);
  void LoadData(const SDCharaFilenameData& datalist, const std::string& controlerName,
                platform::Callback<> act = {});
  using Loaded = platform::Callback<const platform::Ref<SDCharacter>&>;
  // Also when there is none of that name; the animator keeps what it had then.
  void LoadController(const std::string& controlerName, Loaded _loadedAct = {});
  // Some other object, hung below her.
  void LoadObj(const std::string& name, platform::Callback<const Node&> act = {});
  // Lets go of the files of all idols.
  static void Dispose();

  // ---- what she does

  void AnimePlay(const std::string& key);
  void ChangeEmotion(int emo);
  void ChangeEmotion(EmotionType emo) { ChangeEmotion(static_cast<int>(emo)); }
  void SetLowTenstion(bool flag);
  void SetSpotLight(float val);
  void SetShadow(bool flag);
  // She looks at it for so many seconds.
  void SetLockAt(const Node& target, float time);
  void SetEffect();  // starts her particles again
  Node GetEffectNode() const;
  Node GetTargetNode() const;  // where others look
  // Joins the parts m_body, m_face and m_hair.
  Node MeshCombine();

  int mCharId = 0, mModelId = 0, mPosId = 0;
  Node mBase;  // the figure; none until it has been put together
  platform::Ref<platform::Animator> mAnimator;
  VexaCombineMesh::MeshList mMeshList;
  platform::Ref<CatEyeController> mCatEyeController;
  Node EyeTargetNameNode, EffectTargetNameNode;
  bool IsLoadEnd = false;

  void update() override;

 private:
  struct Request;
  using RequestRef = std::shared_ptr<Request>;
  void loadPart(const RequestRef& request, int type, const std::string& name,
                const std::string& instead = {});
  void arrived(const RequestRef& request);
  void take(const VexaCombineMesh::MeshList& figure);
  void show(const RequestRef& request);

  Node mParticle, m_body, m_face, m_hair;
  RequestRef request_;
  Node mLockAtTransform;
  float mLockAtCount = 0;
  bool mIsLockAt = false;
};

}  // namespace Vexa::Common
