/*
 * Builds one small rig from JSON text and puts skeletons that use it into the world. StickRig
 * parses a body and a rig on its first call and hands out that same rig afterwards; SpawnStick
 * points a new skeleton at it and leaves the advancing to the test.
 */
#pragma once

#include <gtest/gtest.h>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/JsonReader.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

// An arm of two bones, each one unit of the world long, that points right from the origin.
inline const engine::Rig& StickRig() {
  // Both are static because the rig keeps the address of the body and each skeleton is given the
  // address of the rig.
  static engine::Body body;
  static engine::Rig rig;
  // The body is set only further down, so a rig that has one is parsed already.
  if (rig.body) return rig;
  engine::JsonReader reader;
  // 200 in this text is one unit of the world: Slide moves the arm by 200 within its one second,
  // so by one unit.
  body.ReadJson(*reader.Parse(R"({
    "bones": [{"name": "arm"}, {"name": "elbow", "parent": "arm", "x": 200}, {"name": "hand", "parent": "elbow", "x": 200},
              {"name": "EmissionBone"}],
    "slots": [{"name": "glove", "bone": "hand"}],
    "animations": {
      "Rest": {"length": 1},
      "Slide": {"length": 1, "bones": {"arm": {"move": [[0, 0, 0, "linear"], [1, 200, 0]]}},
                "events": [[0, "Step", "first"], [0.5, "Step", "half"]]},
      "Swing": {"length": 1, "loop": true, "bones": {"arm": {"move": [[0.25, 0, 0, "linear"], [0.75, 0, -200, "linear"]]}}},
      "Raise": {"length": 1, "bones": {"elbow": {"rotate": [[0, -90]]}}},
      "Hide": {"length": 1, "slots": {"glove": {"part": [[0, ""]]}}},
      "Dim": {"like": "Slide", "slots": {"*": {"color": [[0, 1, 0, 0, 1]]}}},
      "Shine": {"length": 1, "bones": {"EmissionBone": {"scale": [[0, 3, 1]]}}},
      "Halo": {"length": 1, "events": [[0, "PlayPredefinedEffect", "halo"], [0.5, "StopPredefinedEffect", "halo"]]},
      "Tread": {"length": 1, "events": [[0, "PlaySFX", "town/step"]]},
      "Grunt": {"length": 1, "events": [[0, "PlaySkinSFX", "grunt"]]},
      "Noisy": {"length": 1, "events": [[0, "PlaySFX", "clang"], [0, "ShakeCamera", "0.5"], [0, "PlayEffect", "spark"]]}
    }})"),
                reader);
  rig.name = "stick";
  rig.body = &body;
  rig.ReadJson(*reader.Parse(R"({
    "skin": {"glove": {"sprite": "ui/star_on"}}, "names": {"grip": "hand"},
    "constraints": {"reach": {"bend": "hand"}, "pull": {"move": "elbow"}, "peek": {"move": "hand", "most": 20},
                    "point": {"aim": "arm", "most": 60}}})"),
               reader);
  // The first problem is read only when the check fails, so an empty list does no harm.
  EXPECT_TRUE(reader.Ok()) << reader.Problems()[0];
  return rig;
}

// Advanced by hand, and without mixing.
inline engine::Skeleton& SpawnStick(engine::Node& parent = engine::World::Root()) {
  auto& skeleton = parent.AddChild("stick").Add<engine::Skeleton>();
  skeleton.SetRig(&StickRig());
  skeleton.byHand = true;
  skeleton.tracks.mixTime = 0;
  return skeleton;
}
