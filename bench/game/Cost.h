#pragma once

#include <cstdlib>
#include <ctime>
#include <fstream>
#include <string>
#include <string_view>

// What this thread has worked so far. On a busy machine the wall's clock tells little.
inline double WorkedMillis() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Of the whole process: "VmRSS:" is what it holds now, "VmHWM:" the most so far.
inline double Megabytes(std::string_view measure) {
  std::ifstream file("/proc/self/status");
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with(measure)) return std::atof(line.c_str() + measure.size()) / 1024;
  }
  return 0;
}
