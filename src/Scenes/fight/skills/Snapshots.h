#pragma once

#include <functional>
#include <memory>
#include <vector>

// The numbers of one part of a skill at one rank of its caster. A snapshot resolves its data when it is made.
struct snapshot_base {
  explicit snapshot_base(int rank) : snapshotRank(rank) {}
  virtual ~snapshot_base() = default;

  const int snapshotRank;
};

// Keeps one part's snapshots, each made once and never moved, and knows the one that the latest cast took.
template <class T>
class SnapshotResolverBase {
 public:
  using Factory = std::function<std::unique_ptr<T>(int rank)>;

  explicit SnapshotResolverBase(Factory create) : CreateSnapshot(std::move(create)) {}
  // For a snapshot that is made from its owner and a rank.
  template <class Owner>
  static Factory From(Owner* parent) {
    return [parent](int rank) { return std::make_unique<T>(parent, rank); };
  }

  T* GetOrCreateSnapshot(int rank) const {
    for (const auto& snapshot : snapshotDictionary) {
      if (snapshot->snapshotRank == rank) return snapshot.get();
    }
    return snapshotDictionary.emplace_back(CreateSnapshot(rank)).get();
  }
  T* TakeSnapshot(int rank) { return lastTakenSnapshot = GetOrCreateSnapshot(rank); }
  // None before the first take.
  T* GetLastTakenSnapshot() const { return lastTakenSnapshot; }

 private:
  Factory CreateSnapshot;
  mutable std::vector<std::unique_ptr<T>> snapshotDictionary;
  T* lastTakenSnapshot = nullptr;
};
