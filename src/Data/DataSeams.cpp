/*
 * Holds the one DataSeams that all callers share, built on the first call to Get.
 */
#include "Data/DataSeams.h"

DataSeams& DataSeams::Get() {
  static DataSeams seams;
  return seams;
}
