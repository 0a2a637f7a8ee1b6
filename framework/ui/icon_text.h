#pragma once

#include "framework/ui/icon.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace QRVFW::uGUI {

// A text with small pictures in it. They lie on the unseen places "[+]" of the text, in their order, and are
// as wide as these. TextManager fills both; a text that is written otherwise has no pictures.
class TextWithPictures : public platform::Text {
 public:
  MEMBERS_AFTER(Text, iconScale, pictures)

  void setText(std::string text) override;
  void AddTexts(const std::string& texts);
  // Removes its pictures.
  void Clear();
  // Lets `write` change the text, and then shows the pictures of these names in it.
  void Show(const std::vector<std::string>& names, const std::function<void()>& write);
  std::vector<std::string> pictureNames() const;

  float IconScale() const { return iconScale_; }
  void SetIconScale(float scale);

  void meshBuilt(const platform::Mesh& mesh) override;

 protected:
  // A new child, switched off; none for a name that has no picture.
  virtual platform::Ref<platform::Graphic> createPicture(const std::string& name) = 0;
  // How high it is for each unit of its width; 0 while there is nothing to see.
  virtual float proportion(const platform::Graphic& picture) const = 0;
  virtual void placed([[maybe_unused]] platform::Graphic& picture) {}
  // Something has come to be seen where nothing was when the text was laid out.
  bool hasNews() const;

 private:
  struct Picture {
    FIELDS(name, graphic)
    std::string name;
    platform::Ref<platform::Graphic> graphic;
  };
  void place(platform::Graphic& picture, platform::Vec2 centre, float width);

  float iconScale_ = 1;
  std::vector<Picture> pictures_;  // one for each place, with or without a graphic
  bool showing_ = false, waits_ = false;
};

// With pictures from the icons that all texts share.
class TextWithIcon final : public TextWithPictures {
 protected:
  platform::Ref<platform::Graphic> createPicture(const std::string& name) override;
  float proportion(const platform::Graphic& picture) const override;
  void placed(platform::Graphic& picture) override;
};

// With pictures that TextManager::hooks() supplies by name.
class TextWithRawImage final : public TextWithPictures {
 public:
  MEMBERS_AFTER(TextWithPictures, uvRect, mat)

  // The part of each picture that is shown.
  platform::Box UvRect() const { return uvRect_; }
  void SetUvRect(platform::Box rect);
  const std::shared_ptr<platform::Material>& Mat() const { return mat_; }
  void SetMat(std::shared_ptr<platform::Material> material);
  void update() override;

 protected:
  platform::Ref<platform::Graphic> createPicture(const std::string& name) override;
  float proportion(const platform::Graphic& picture) const override;
  void placed(platform::Graphic& picture) override;

 private:
  platform::Box uvRect_{0, 0, 1, 1};
  std::shared_ptr<platform::Material> mat_;
};

}  // namespace QRVFW::uGUI
