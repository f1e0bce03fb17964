/*
 * Holds the named triggers of an animation and the listeners on each. A trigger is created by the
 * first request to add to it, while lookups and calls treat one without listeners as absent.
 */
#include "Presentation/Animation/AnimationHelperBase.h"

AnimationHelperBase::Trigger& AnimationHelperBase::EntryOf(std::string_view triggerName) {
  const auto found = TriggerDict.find(triggerName);
  return found != TriggerDict.end() ? found->second : TriggerDict[std::string(triggerName)];
}

void AnimationHelperBase::AddTriggerEvent(std::string_view triggerName, void (*function)(const std::string&)) {
  Trigger& trigger = EntryOf(triggerName);
  trigger.Remove(function);
  trigger.Add(function);
}

AnimationHelperBase::Trigger* AnimationHelperBase::GetTriggerAction(std::string_view triggerName) {
  const auto found = TriggerDict.find(triggerName);
  return found != TriggerDict.end() && found->second.ListenerCount() > 0 ? &found->second : nullptr;
}

bool AnimationHelperBase::InvokeTrigger(std::string_view triggerName, const std::string& text) {
  const Trigger* trigger = GetTriggerAction(triggerName);
  if (!trigger) return false;
  const auto keptAlive = shared_from_this();  // a listener may initialise the facade anew
  trigger->Invoke(text);
  return true;
}

void AnimationHelperBase::OnDisabled() {
  for (const std::string_view name : TriggerNames) {
    // The entry stays in the map and only its listeners go. AnimationComplete is not among
    // TriggerNames, so its listeners outlast a disable.
    if (Trigger* trigger = GetTriggerAction(name)) trigger->Clear();
  }
}
