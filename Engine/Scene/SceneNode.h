// A thing in the scene: a name, a pose, children and components. Made in code, at the top level or under a parent;
// owned by the scene until it is destroyed.
//
//     SceneNode& lamp = SceneNode::Create("Lamp", &wall);
//     lamp.SetLocalPosition({0.0f, 1.5f});
//     lamp.Add<SpriteView>().SetSprite(Resources::LoadSprite("Art/Lamp"));
//
// x runs right, y up, larger z lies farther from the camera; angles are degrees, counter-clockwise.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Base/Affine.h"
#include "Engine/Scene/Component.h"

class PhysicsBody;
class UiRect;

class SceneNode final : public Object {
public:
    // --- A life ---
    static SceneNode& Create(std::string name, SceneNode* parent = nullptr);  // comes last among its siblings
    void Destroy();  // gone for everybody at once, children included; memory goes at frame's end
    void DestroyAfter(float gameSeconds);
    void KeepAcrossScenes();  // top-level nodes only

    const std::string& Name() const { return _name; }
    void SetName(std::string name);
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag);

    // An inactive node is not drawn, takes no hits, has no room in layouts, gets no callbacks; its routines end.
    void SetActive(bool active);
    bool IsActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active && !IsDestroyed(); }  // in the whole hierarchy

    // --- Components ---
    template <class T>
    T& Add();  // OnCreate and OnEnable run inside this call …
    template <class T, std::invocable<T&> SetUp>
    T& Add(SetUp setUp);  // … and find what was set here
    template <class T>
    T& GetOrAdd();
    // Look-ups take a component class or an interface; none = nullptr. Destroyed ones never answer.
    template <class T>
    T* Get() const;
    template <class T>
    T* GetInParents() const;  // on this node or the nearest ancestor
    template <class T>
    T* GetInChildren(bool withInactive = false) const;  // this node first, then depth first
    template <class T>
    std::vector<T*> GetAll() const;  // on this node
    template <class T>
    std::vector<T*> GetAllInChildren(bool withInactive = false) const;

    // --- Family ---
    SceneNode* Parent() const { return _parent; }
    SceneNode& Root();  // the topmost ancestor; itself at the top level
    const SceneNode& Root() const;
    bool IsUnder(const SceneNode& ancestor) const;  // true for itself as well
    int ChildCount() const { return static_cast<int>(_children.size()); }
    SceneNode& Child(int index) const { return *_children[static_cast<size_t>(index)]; }
    std::span<SceneNode* const> Children() const { return _children; }  // changes when children come or go
    void DestroyChildren();
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // clamped
    void MoveToFirst() { SetSiblingIndex(0); }
    void MoveToLast();
    void MoveBehind(const SceneNode& sibling);  // directly after it

    // Inactive ones included; exact names.
    SceneNode* FindChild(std::string_view path) const;       // "Card/ItemList/Viewport"
    SceneNode* FindDescendant(std::string_view name) const;  // depth first, itself included
    std::vector<SceneNode*> ChildrenByPrefix(std::string_view prefix) const;

    // --- Pose ---
    Vector3 Position() const;            // in the world; logic reads the last step's, drawing runs smoothly between
    void SetPosition(Vector3 position);  // at once, body included; z as given
    void SetPosition(Vector2 position);  // z stays
    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position);
    void SetLocalPosition(Vector2 position);
    float Rotation() const;  // degrees in the world
    void SetRotation(float degrees);
    float LocalRotation() const { return _localRotation; }
    void SetLocalRotation(float degrees);
    void Turn(float degrees) { SetLocalRotation(_localRotation + degrees); }
    Vector2 LocalScale() const { return _localScale; }
    void SetLocalScale(Vector2 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vector2{scale, scale}); }
    Vector2 WorldScale() const;
    Vector2 ToWorld(Vector2 local) const { return World().Apply(local); }
    Vector2 ToLocal(Vector2 world) const { return World().Inverse().Apply(world); }
    const Affine& World() const;  // local → world
    float WorldZ() const;

    // Where it is drawn this frame: like World(), but smoothly between the last two steps for bodies and what
    // hangs on them.
    Affine DrawnWorld() const;
    Vector3 DrawnPosition() const { return {DrawnWorld().offset, WorldZ()}; }  // for what follows it on the screen

    UiRect* Rect() const { return _rect; }  // the rectangle of an interface element, else none

private:
    friend class Component;
    friend class Collider;
    friend class PhysicsBody;
    friend class UiRect;
    friend class World;

    explicit SceneNode(std::string name);
    ~SceneNode() override;

    Component& Attach(std::unique_ptr<Component> component, const detail::ComponentClass& info);
    void* Find(const detail::Query& query) const;
    void* FindInParents(const detail::Query& query) const;
    void* FindInChildren(const detail::Query& query, bool withInactive) const;
    void Collect(const detail::Query& query, std::vector<void*>& found) const;
    void CollectInChildren(const detail::Query& query, bool withInactive, std::vector<void*>& found) const;
    void PoseChanged();                   // this node and all below must compute their world pose anew
    const SceneNode* PoseParent() const;  // what the pose is relative to: nothing for screen canvases
    void UpdateActive();
    void MarkFamilyDestroyed();

    std::string _name, _tag;
    SceneNode* _parent = nullptr;
    std::vector<SceneNode*> _children;
    std::vector<Component*> _components;  // in the order in which they were added
    UiRect* _rect = nullptr;
    Collider* _colliders = nullptr;  // switched-on ones, chained: they are told when this node moves
    PhysicsBody* _body = nullptr;    // moves this node; drawing interpolates it

    Vector3 _localPosition;
    Vector2 _localScale{1.0f, 1.0f};
    float _localRotation = 0.0f;
    mutable Affine _world;
    mutable float _worldZ = 0.0f;
    mutable bool _worldKnown = false;

    bool _activeSelf = true;
    bool _active = true;
    bool _kept = false;
};

// Looking for things anywhere in the scene: active ones only, oldest first, kept ones included.
namespace Scene {

template <class T>
T* Find();
template <class T>
std::vector<T*> FindAll();
SceneNode* FindNode(std::string_view name);
SceneNode* FindNodeContaining(std::string_view part);
SceneNode* FindByTag(std::string_view tag);
const std::vector<SceneNode*>& TaggedNodes();  // all that bear any tag, inactive and just destroyed ones included
std::vector<SceneNode*> RootNodes();

}  // namespace Scene

// --- Templates ---

namespace detail {

void* FindAnywhere(const Query& query);
std::vector<void*> FindAllAnywhere(const Query& query);

template <class T>
std::vector<T*> Typed(const std::vector<void*>& found) {
    std::vector<T*> typed(found.size());
    for (size_t i = 0; i < found.size(); ++i) typed[i] = static_cast<T*>(found[i]);
    return typed;
}

}  // namespace detail

template <class T>
T& SceneNode::Add() {
    return static_cast<T&>(Attach(std::make_unique<T>(), detail::ClassOf<T>()));
}
template <class T, std::invocable<T&> SetUp>
T& SceneNode::Add(SetUp setUp) {
    auto component = std::make_unique<T>();
    static_cast<Component&>(*component)._node = this;
    setUp(*component);
    return static_cast<T&>(Attach(std::move(component), detail::ClassOf<T>()));
}
template <class T>
T& SceneNode::GetOrAdd() {
    T* existing = Get<T>();
    return existing ? *existing : Add<T>();
}
template <class T>
T* SceneNode::Get() const {
    return static_cast<T*>(Find(detail::QueryOf<T>()));
}
template <class T>
T* SceneNode::GetInParents() const {
    return static_cast<T*>(FindInParents(detail::QueryOf<T>()));
}
template <class T>
T* SceneNode::GetInChildren(bool withInactive) const {
    return static_cast<T*>(FindInChildren(detail::QueryOf<T>(), withInactive));
}
template <class T>
std::vector<T*> SceneNode::GetAll() const {
    std::vector<void*> found;
    Collect(detail::QueryOf<T>(), found);
    return detail::Typed<T>(found);
}
template <class T>
std::vector<T*> SceneNode::GetAllInChildren(bool withInactive) const {
    std::vector<void*> found;
    CollectInChildren(detail::QueryOf<T>(), withInactive, found);
    return detail::Typed<T>(found);
}
template <class T>
T* Component::Get() const {
    return _node->Get<T>();
}
template <class T>
T* Component::GetInParents() const {
    return _node->GetInParents<T>();
}
template <class T>
T* Scene::Find() {
    return static_cast<T*>(detail::FindAnywhere(detail::QueryOf<T>()));
}
template <class T>
std::vector<T*> Scene::FindAll() {
    return detail::Typed<T>(detail::FindAllAnywhere(detail::QueryOf<T>()));
}
