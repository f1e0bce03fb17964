#pragma once

#include <string>
#include <vector>

#include "Engine/Draw/Renderer.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Scenery/Scenery.h"

namespace engine {

// Draws a place or a thing at an hour of the day. A place fills whatever the camera sees, and its layers slide against
// each other as the camera moves sideways. What lies outside the view costs nothing.
class SceneryRenderer : public Renderer {
 public:
  // Figures stand between two renderers, one for each side.
  enum class Side { Both, Back, Front };

  // What the game does to the layers or spots of one name: the head of a press, a kitchen that it draws itself. A
  // place's "sky" can be hidden, too.
  struct Change {
    static void Describe(Class<Change>& c);
    std::string layer;
    Vec2 move{};
    float turn = 0;
    bool hidden = false;
  };

  static void Describe(Class<SceneryRenderer>& c);
  void Submit(Batch& batch) override;

  const Scenery* scenery = nullptr;
  float hour = 12;
  float scroll = 0;           // design units, as if the camera stood so much further to the right
  bool followsCamera = true;  // false for a view in a frame, which must not shift with its place on the screen
  int look = 0;
  Side side = Side::Both;
  float unitsPerMetre = kDesignUnitsPerMetre;  // 1 inside the interface
  std::vector<Change> changes;

 protected:
  // The seconds by which clouds drift, leaves sway and weather falls.
  virtual double Now() const;

 private:
  struct View;

  void DrawSky(const View& view) const;
  void DrawLayer(const View& view, const Scenery::Layer& layer) const;
  void DrawSpots(const View& view) const;
  const Change& ChangeOf(const std::string& name) const;

  Daylight light;
  std::optional<float> lightHour;
};

}  // namespace engine
