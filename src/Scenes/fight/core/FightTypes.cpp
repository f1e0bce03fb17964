/*
 * Links each VariableKey into one list as it is constructed, and searches that list by scope and
 * name.
 */
#include "Scenes/fight/core/FightTypes.h"

namespace {
// Constant-initialised, because keys in other files may be constructed before this file's turn
// comes.
constinit const VariableKey* newestVariableKey = nullptr;
}

VariableKey::VariableKey(Scope scope, std::string_view name) : name(name), scope(scope), next(newestVariableKey) {
  newestVariableKey = this;
}

const VariableKey* VariableKey::Named(Scope scope, std::string_view name) {
  const VariableKey* key = newestVariableKey;
  while (key && (key->scope != scope || key->name != name)) key = key->next;
  return key;
}
