#pragma once

#include <cstdint>

// How far saved numbers may reach. Each bound lies far beyond what years of play produce, and well inside what the
// rules can add, multiply and loop over; a document that exceeds one was edited or damaged.
namespace saved {

inline constexpr double kInt = INT32_MAX;
inline constexpr double kCount = 1e7;  // stamina, baits, claims, days
inline constexpr double kCatches = 1e6;
inline constexpr double kLevel = 5000;
inline constexpr double kAmount = 1e300;
inline constexpr double kPower = 3e38;
inline constexpr double kCounter = 4e18;
inline constexpr double kMoment = 253'402'300'799'999;  // the end of the year 9999
inline constexpr double kRandomKey = UINT32_MAX;

}  // namespace saved
