#pragma once

#include "Utilities/Vocabulary.h"

class story;
namespace engine {
class Image;
}

// A sheet of black or white over the story and its talk box. It stays after a fade out, and is off after a fade in.
class story_ui_fader : public Component {
 public:
  static void Describe(Class<story_ui_fader>& c);

  Routine IE_FadeOut(float time) { return Cover(engine::kBlack, time); }
  Routine IE_FadeIn(float time) { return Uncover(engine::kBlack, time); }
  Routine IE_WhiteOut(float time) { return Cover(engine::kWhite, time); }
  Routine IE_WhiteIn(float time) { return Uncover(engine::kWhite, time); }

  void Created() override;

  Ref<engine::Image> img_fader;

 private:
  Routine Cover(Color color, float time);
  Routine Uncover(Color color, float time);
};

// "Skip this story?" The story runs on behind it.
class story_ui_warning : public Component {
 public:
  static void Describe(Class<story_ui_warning>& c);

  void OnClick_OK();
  void OnClick_Cancel() { GetNode().SetActive(false); }
};

// What lies over every story: the fader, the skip button and its question.
class story_ui : public Component {
 public:
  static void Describe(Class<story_ui>& c);

  void Initialize(story& scene);
  void OnClick_Skip() { warning->GetNode().SetActive(true); }
  void ToggleWarning() { warning->GetNode().SetActive(!warning->GetNode().IsActiveSelf()); }

  Ref<story_ui_fader> fader;
  Ref<Node> ui_debug, button_skip;
  Ref<story_ui_warning> warning;
  Ref<story> root;
};

// Sways the arrow that asks for a tap.
class story_ui_next : public Component {
 public:
  static constexpr float SPEED = 5, AMOUNT = 5;

  static void Describe(Class<story_ui_next>& c);
  void Created() override { startPos = icon->LocalPosition(); }
  void Frame() override;

  Ref<Node> icon;

 private:
  Vec3 startPos{};
  float animTime = 0;
};
