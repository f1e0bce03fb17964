/*
 * Two kinds of jelly share the setup of JellyObject and differ only in the numbers they offer to
 * others.
 */
#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"

// A jelly that lies on the floor, and faces as whoever has left it there.
class JellyObject : public fight_actor_inanimate_character_object {
 public:
  static void Describe(Class<JellyObject>& c);

  void Initialize(const Value& value) override;
};

class fight_actor_inanimate_s3_jellyBear : public JellyObject {
 public:
  static void Describe(Class<fight_actor_inanimate_s3_jellyBear>& c);

  // The field is asked anew on every call, with this jelly as the one whose value is wanted; no
  // result is kept here.
  float recoveryDelay() const { return recoveryDelayField.GetValue(this); }

 private:
  RankInfoField recoveryDelayField;
};

class fight_actor_inanimate_s3_jellyBomb : public JellyObject {
 public:
  static void Describe(Class<fight_actor_inanimate_s3_jellyBomb>& c);

  float chargeTime() const { return chargeTimeField.GetValue(this); }
  float detectArea() const { return detectAreaField.GetValue(this); }

 private:
  RankInfoField chargeTimeField, detectAreaField;
};
