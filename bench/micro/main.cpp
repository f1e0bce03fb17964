/*
 * Fills the seams, then runs the benchmarks the command line selects.
 */
#include <benchmark/benchmark.h>

#include "Scenes/Seams.h"

int main(int count, char** arguments) {
  FillSeams();
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
