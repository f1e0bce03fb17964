#pragma once

#include <any>
#include <type_traits>
#include <vector>

#include "Scenes/fight/core/FightTypes.h"

// Values that skills, controls and stages leave for each other, by typed key. What was never set reads as zero, false
// or none. An actor is stored as a Use.
template <VariableKey::Scope kScope>
class Variables {
 public:
  template <class T>
  void Set(const Variable<T, kScope>& key, std::type_identity_t<T> value) {
    Edit(key) = std::move(value);
  }
  template <class T>
  T Get(const Variable<T, kScope>& key) const {
    const T* value = Find<T>(key);
    return value ? *value : T{};
  }
  // For a list or a counter that is changed in place. Good until another key is set for the first time.
  template <class T>
  T& Edit(const Variable<T, kScope>& key) {
    if (const T* value = Find<T>(key)) return *const_cast<T*>(value);
    return entries.emplace_back(Entry{&key}).value.template emplace<T>();
  }
  // For a key that a file has named: none when it is not set, or not of this type.
  template <class T>
  const T* Find(const VariableKey& key) const {
    const std::any* value = ValueOf(key);
    return value ? std::any_cast<T>(value) : nullptr;
  }
  bool ContainsKey(const VariableKey& key) const { return ValueOf(key) != nullptr; }
  void Reset() { entries.clear(); }

 private:
  struct Entry {
    const VariableKey* key;
    std::any value;
  };

  const std::any* ValueOf(const VariableKey& key) const {
    for (const Entry& entry : entries) {
      if (entry.key == &key) return &entry.value;
    }
    return nullptr;
  }

  std::vector<Entry> entries;
};

using fight_actor_variables = Variables<VariableKey::Scope::Actor>;
using fight_manager_globalvar = Variables<VariableKey::Scope::Fight>;
