#pragma once

#include "Data/DataElement.h"
#include "Engine/Describe/Describe.h"

// The key of a member in a table's file is its name in the class, so a class's Describe is just a list of members:
//   RECORD_KEYS(Class, members…)          a record
//   ROW_KEYS(Class, members…)             a row, which also has its name
//   DERIVED_KEYS(Class, Base, members…)   more than its base
//   KIND_KEYS(Class, Base, members…)      the same, and files choose it with "$type"
// KEYS(Class, members…) is the list alone, for a Describe that says more.
#define KEYS(Type, ...) ENGINE_EACH(ONE_KEY, __VA_ARGS__)
#define ONE_KEY(member) data::detail::AddKey(c, #member, &ENGINE_DESCRIBED::member);
#define RECORD_KEYS(Type, ...) \
  void Type::Describe(engine::Class<Type>& c) { KEYS(Type, __VA_ARGS__) }
#define DERIVED_KEYS(Type, BaseType, ...)       \
  void Type::Describe(engine::Class<Type>& c) { \
    c.Base<BaseType>();                         \
    KEYS(Type, __VA_ARGS__)                     \
  }
#define ROW_KEYS(Type, ...) DERIVED_KEYS(Type, DataElement_Json, __VA_ARGS__)
#define KIND_KEYS(Type, BaseType, ...) \
  REGISTER_CLASS(Type);                \
  DERIVED_KEYS(Type, BaseType, __VA_ARGS__)

namespace data::detail {

// Amounts, levels, prices and times are never below zero; the few keys that may be are known here.
bool MayBeNegative(std::string_view key);

template <class T, class Member, class Owner>
void AddKey(engine::Class<T>& c, std::string_view key, Member Owner::*member) {
  engine::FieldInfo& field = c.Field(key, member);
  if constexpr (std::is_arithmetic_v<Member> && !std::is_same_v<Member, bool>) {
    constexpr double kMost = std::numeric_limits<Member>::max();
    field.Range(MayBeNegative(key) ? -kMost : 0, kMost);
  }
}

}  // namespace data::detail
