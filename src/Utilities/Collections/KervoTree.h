#pragma once

#include <memory>
#include <utility>
#include <vector>

// An ordered tree with parent links, such as the routes through a maze. A node owns its children, and its address
// never changes.
template <class T>
class KervoTree {
 public:
  class Node {
   public:
    using List = std::vector<std::unique_ptr<Node>>;

    explicit Node(T data) : data(std::move(data)) {}
    Node(Node* parent, T data) : parent(parent), data(std::move(data)) {}

    int degree() const { return static_cast<int>(childs.size()); }
    int depth() const { return parent ? parent->depth() + 1 : 0; }
    bool IsLeaf() const { return childs.empty(); }
    bool IsAncestor(const Node* node) const { return parent && (parent == node || parent->IsAncestor(node)); }

    Node* AddChild(T childData) {
      return childs.emplace_back(std::make_unique<Node>(this, std::move(childData))).get();
    }

    // Hands the child and its subtree to the caller; none when `node` is no child of this one. Either way `node` is
    // left without a parent.
    std::unique_ptr<Node> RemoveChild(Node* node) {
      node->parent = nullptr;
      const int index = GetIndexOfChildNode(node);
      if (index < 0) return nullptr;
      std::unique_ptr<Node> removed = std::move(childs[index]);
      childs.erase(childs.begin() + index);
      return removed;
    }

    Node* GetChildAt(int index) const { return index >= 0 && index < degree() ? childs[index].get() : nullptr; }
    Node* GetFirstChild() const { return GetChildAt(0); }
    Node* GetNextSibling() const {
      return parent ? parent->GetChildAt(parent->GetIndexOfChildNode(this) + 1) : nullptr;
    }
    const List* GetSiblings() const { return parent ? &parent->childs : nullptr; }
    const List& GetChilds() const { return childs; }

    int GetIndexOfChildNode(const Node* child) const {
      for (int i = 0; i < degree(); ++i) {
        if (childs[i].get() == child) return i;
      }
      return -1;
    }

    Node* parent = nullptr;
    T data;
    List childs;
  };

  // A node, then the subtrees of its children in order. Each step looks at the tree as it is then, and a walk can be
  // iterated again and again.
  class Walk {
   public:
    class Iterator {
     public:
      explicit Iterator(Node* node) : node(node) {}
      Node* operator*() const { return node; }
      bool operator==(const Iterator&) const = default;

      Iterator& operator++() {
        Node* next = node->GetFirstChild();
        for (; !next && node; node = node->parent) next = node->GetNextSibling();
        node = next;
        return *this;
      }

     private:
      Node* node;
    };

    explicit Walk(const KervoTree* tree) : tree(tree) {}
    Iterator begin() const { return Iterator(tree ? tree->root.get() : nullptr); }
    Iterator end() const { return Iterator(nullptr); }

   private:
    const KervoTree* tree;
  };

  explicit KervoTree(T rootData) : root(std::make_unique<Node>(std::move(rootData))) {}

  Walk PreOrderWalk() const { return Walk(this); }

  std::unique_ptr<Node> root;
};
