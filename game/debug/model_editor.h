#pragma once

#include "game/debug/model_picture.h"
#include "game/minigame/common/stage/camera_rig.h"
#include "platform/models/light.h"
#include "platform/ui/controls/dropdown.h"
#include "platform/ui/controls/input_field.h"
#include "platform/ui/controls/slider.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Common {
class SDCharacter;
}

namespace Vexa::Scenes::ModelViewer {

// A bench for the small 3D idols: any of them, in whatever they wear, in up to five groups ("slots") side by
// side. Motion, face, light, shadows, stage and things around them can be chosen, and a picture be kept.
class ModelEditorMain final : public platform::Component {
 public:
  template <class T>
  using Ref = platform::Ref<T>;
  using Node = Ref<platform::Node>;
  using Texts = std::vector<std::string>;
  FIELDS(mCharNo, mDropdownID, mDropdownChara, mDropdownController, mMotionList, mFacialList, mBGTggle,
         mAcceSlot, mAcceModel, mAcceMotion, mCharaOffsetX, mCharaOffsetY, mCharaOffsetZ, mCharaOffsetInputX,
         mCharaOffsetInputY, mCharaOffsetInputZ, mCharScroolBarX, mCharScroolBarY, mCharRotInputX,
         mCharRotInputY, mLightScroolBarX, mLightScroolBarY, mMotionScroolBar, mLightTggleX, mLightTggleY,
         mCharTggle, mMotionTggle, mShadowTggle, mSpotLight, mSpotLightDark, mIconModeA, mIconModeB,
         mCharaCamera, mCharaNameDisp, mFileNameBody, mFileNameFace, mFileNameHair, mFolder, mCharaBase,
         mCharaNull, mBGNull, mRotateObj, mCharaObj, mLightObj, mLitght, mMainCamera, mSubCamera,
         mCameraManager, mSDCharPrefav, mOffsetValZ, mLightSpeed, mCharSpeed)
  OPERATIONS(ExitScene, LoadData, CharaDelete, OnChengeCharaCamera, SetFacial, ChangeMotion, ChngeBG,
             OnChengeIconModeA, OnChengeIconModeB, OnChengeCharaFilenameDisp, AcceLoad, OnAcceDelete,
             AcceMotionChange, OnCamera)

  // The stages to choose from, below "Prefabs/Models/stage/".
  static const Texts sBGName;
  // What the idols do on each screen; the first is none.
  static const Texts sControllerName;
  // Things for their hands and around them: a table with a line for each.
  static const std::string sAcceListFile;

  enum class PartsType : std::int32_t { Body, Face, Hair, Controller, All };

  // Tables as lines of text with commas.
  struct CsvLoad {
    static constexpr char delim = ',';
    static std::vector<Texts> Load(const std::string& path, int firstLine);
  };

  // ---- for the screen that shows it

  // The groups of models, see SDCharacter::GetModelListKey; "ALL" is added.
  void SetModelID(const Texts& IDList);
  static Texts AllModels();
  void ExitAction(platform::Callback<> action) { mEndAction = std::move(action); }

  // ---- for its controls

  void ExitScene();
  void LoadData();  // the idols that are chosen, in the place of those in the slot
  // Nothing: the parts of an idol come together.
  void LoadData(PartsType, const std::string&) {}
  void LoadDataBody(const std::string&) { LoadData(); }
  void LoadDataFace(const std::string&) { LoadData(); }
  void LoadDataHair(const std::string&) { LoadData(); }
  void LoadController(const std::string&) { LoadData(); }
  void CharaDelete();
  void OnChengeCharaCamera(bool on);  // the camera goes with the first idol
  void SetFacial();
  void CameraChange(const std::string& text);
  void OnCamera(int number) { CameraChange(std::to_string(number)); }
  void MotionChange(const std::string& text);
  void ChangeMotion();
  void ChngeBG();
  void CharaOffsetSetX(const std::string& text) { setBar(mCharaOffsetX, text, -mOffsetValX, mOffsetValX); }
  void CharaOffsetSetY(const std::string& text) { setBar(mCharaOffsetY, text, -mOffsetValY, mOffsetValY); }
  void CharaOffsetSetZ(const std::string& text) { setBar(mCharaOffsetZ, text, 0, mOffsetValZ); }
  void CharaOffsetSetX(float bar) { write(mCharaOffsetInputX, bar, -mOffsetValX, mOffsetValX); }
  void CharaOffsetSetY(float bar) { write(mCharaOffsetInputY, bar, -mOffsetValY, mOffsetValY); }
  void CharaOffsetSetZ(float bar) { write(mCharaOffsetInputZ, bar, 0, mOffsetValZ); }
  void CharaRotSetX(const std::string& text) { setBar(mCharScroolBarX, text, 0, 360); }
  void CharaRotSetY(const std::string& text) { setBar(mCharScroolBarY, text, 0, 360); }
  void CharaRotSetX(float bar) { write(mCharRotInputX, bar, 0, 360); }
  void CharaRotSetY(float bar) { write(mCharRotInputY, bar, 0, 360); }
  void SetIconMode();
  void OnChengeIconModeA(bool on);  // a portrait
  void OnChengeIconModeB(bool on);  // clothes alone
  void OnChengeCharaFilenameDisp(bool on) { mCharaNameDisp->setActive(on); }
  void AcceLoad();
  void AcceDelete();
  void AcceDelete(int slot);
  void OnAcceDelete() { AcceDelete(); }
  void AcceMotionChange();

  void start() override;
  void lateUpdate() override;
  void destroy() override;

  Ref<platform::Dropdown> mCharNo, mDropdownID, mDropdownChara, mDropdownController, mMotionList, mFacialList,
      mBGTggle, mAcceSlot, mAcceModel, mAcceMotion;
  Ref<platform::Slider> mCharaOffsetX, mCharaOffsetY, mCharaOffsetZ, mCharScroolBarX, mCharScroolBarY,
      mLightScroolBarX, mLightScroolBarY, mMotionScroolBar;
  Ref<platform::InputField> mCharaOffsetInputX, mCharaOffsetInputY, mCharaOffsetInputZ, mCharRotInputX,
      mCharRotInputY;
  Ref<platform::Toggle> mLightTggleX, mLightTggleY, mCharTggle;  // turn by themselves
  Ref<platform::Toggle> mMotionTggle;                            // off: the bar tells the moment
  Ref<platform::Toggle> mShadowTggle, mSpotLight, mSpotLightDark, mIconModeA, mIconModeB, mCharaCamera;
  Node mCharaNameDisp;
  Ref<platform::Text> mFileNameBody, mFileNameFace, mFileNameHair, mFolder;
  Node mCharaBase, mCharaNull, mBGNull;  // all idols; where new ones and things go; the stage
  Node mRotateObj;                       // holds the camera, which goes round the idols
  Node mCharaObj, mLightObj;
  Ref<platform::Light> mLitght;
  Ref<platform::Camera> mMainCamera, mSubCamera;
  Ref<MiniGame::Common::MGCameraManager> mCameraManager;
  Node mSDCharPrefav;
  float mOffsetValZ = 5, mLightSpeed = 1, mCharSpeed = 1;

 private:
  static constexpr float mOffsetValX = 15, mOffsetValY = 12;
  using Idol = Ref<Vexa::Common::SDCharacter>;

  static void setBar(const Ref<platform::Slider>& bar, const std::string& text, float from, float to);
  static void write(const Ref<platform::InputField>& field, float bar, float from, float to);
  // An angle that goes on by itself while the toggle is on, and follows the bar else.
  static void turn(float& angle, const Ref<platform::Toggle>& byItself, const Ref<platform::Slider>& bar,
                   float speed);
  void join(const Ref<platform::Slider>& bar, const Ref<platform::InputField>& field,
            void (ModelEditorMain::*byText)(const std::string&), void (ModelEditorMain::*byBar)(float));
  std::vector<Idol>& slot() { return mSDCharList.at(mCharNo->value()); }
  template <class Act>
  void each(const Act& act);  // of all idols who have been loaded
  void loadOne(int group, int chara, int column, int row);
  void loaded(const Idol& idol);
  void moveIdols();

  bool IsLoadEnd = true;    // an accessory is on its way else
  bool updateflag = false;  // the next frame is skipped
  std::array<std::vector<Idol>, 5> mSDCharList;
  std::vector<Node> mAcceObj;
  std::vector<Texts> mAcceList;
  float mLightAngX = 45, mLightAngY = 45, mCharAng = 45, mMotionTime = 0;
  Node mBGObj;
  Node mFollowing;  // goes with an idol while the camera does
  std::string mTmpPath;
  platform::Callback<> mEndAction;
};

// Names bars, and the objects that they belong to, in a template. It doesn't turn them itself.
class ModelEditObjRotate final : public platform::Component {
 public:
  FIELDS(mToggle, mScrollbarX, mScrollbarY, RotateObjX, RotateObjY)
  platform::Ref<platform::Toggle> mToggle;
  platform::Ref<platform::Slider> mScrollbarX, mScrollbarY;
  platform::Ref<platform::Node> RotateObjX, RotateObjY;
};

// Beside a field with the name of a file: hands it to the bench, for one part.
class LoadButton final : public platform::Component {
 public:
  FIELDS(mModelEditorMain, mInputField)
  OPERATIONS(LoadData)
  void LoadData(int part) {
    mModelEditorMain->LoadData(static_cast<ModelEditorMain::PartsType>(part), mInputField->text());
  }

 private:
  platform::Ref<ModelEditorMain> mModelEditorMain;
  platform::Ref<platform::InputField> mInputField;
};

}  // namespace Vexa::Scenes::ModelViewer

namespace Vexa::Scenes {

// Beside a bench that stands in any other template: gives it all models.
class CharaViewTest final : public platform::Component {
 public:
  FIELDS(mModelEditorMain)
  platform::Ref<ModelViewer::ModelEditorMain> mModelEditorMain;
  void start() override { mModelEditorMain->SetModelID(ModelViewer::ModelEditorMain::AllModels()); }
};

}  // namespace Vexa::Scenes
