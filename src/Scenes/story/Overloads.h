#pragma once

// Script commands share names and differ in their parameters. `Taking<float>(&story_manager::fadeout)` picks one.
template <class... Params>
struct OverloadPicker {
  template <class Result, class Owner>
  constexpr auto operator()(Result (Owner::*method)(Params...)) const {
    return method;
  }
};

template <class... Params>
inline constexpr OverloadPicker<Params...> Taking;
