/*
 * Keeps the tree of nodes together with the lists in State through which nodes and components are
 * found by name, tag, class and phase. Destroy takes a node from its siblings, marks its whole
 * family and queues it; the memory stays for now, so callbacks that are still running can go on
 * using their pointers. Activity is pushed down: UpdateActive works out a node's state from its
 * own switch and its parent, then tells components and children. Poses are pulled: setters only
 * mark them as unknown down the tree, and World() computes them when asked.
 */
#include "Engine/Scene/SceneNode.h"

#include <algorithm>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/World.h"
#include "Engine/Scene/WorldState.h"
#include "Engine/UI/UiRect.h"

using detail::State;

// --- A life ---

namespace {

// Code may go on building on a node that it has just destroyed. What it makes there is never switched on, so nobody
// else sees it, and goes with the node at the end of the frame.
bool CanBeActiveUnder(const SceneNode* parent) { return !parent || parent->IsActive(); }
// Raises the flag but does not lower it, so an arrival on a live node cannot wipe out an earlier
// one on a destroyed node.
void NoteArrivalOn(const SceneNode* node) { State().doomedGrew |= node && node->IsDestroyed(); }

}  // namespace

SceneNode::SceneNode(std::string name) : _name(std::move(name)) {}

// Frees the whole family. Destroy queues only its topmost node, and a child destroyed earlier has
// already left _children, so nothing is deleted twice.
SceneNode::~SceneNode() {
    for (Component* component : _components) delete component;
    for (SceneNode* child : _children) delete child;
}

SceneNode& SceneNode::Create(std::string name, SceneNode* parent) {
    auto* node = new SceneNode(std::move(name));
    node->_parent = parent;
    // Set directly, without UpdateActive: a new node has no components to call and no children to
    // tell.
    node->_active = CanBeActiveUnder(parent);
    NoteArrivalOn(parent);
    (parent ? parent->_children : State().roots).push_back(node);
    State().byName[node->_name].push_back(node);
    return *node;
}

void SceneNode::Destroy() {
    // Descendants of a destroyed node are marked as well, so a later Destroy on one of them queues
    // nothing a second time.
    if (IsDestroyed()) return;
    std::erase(_parent ? _parent->_children : State().roots, this);
    if (_parent && _parent->_rect) _parent->_rect->ChildrenChanged();
    MarkFamilyDestroyed();
    State().doomedNodes.push_back(this);
}

void SceneNode::MarkFamilyDestroyed() {
    MarkDestroyed();
    for (Component* component : _components) component->MarkDestroyed();
    for (SceneNode* child : _children) child->MarkFamilyDestroyed();
}

void SceneNode::DestroyAfter(float gameSeconds) { State().timed.push_back({Clock::Now() + gameSeconds, this}); }

void SceneNode::DestroyChildren() {
    // Backwards, because Destroy takes each child out of _children: the indices still to come stay
    // valid.
    for (size_t i = _children.size(); i-- > 0;) _children[i]->Destroy();
}

// The mark goes on the topmost ancestor, whichever node of the family this is called on.
void SceneNode::KeepAcrossScenes() { Root()._kept = true; }

void SceneNode::SetName(std::string name) {
    if (name == _name) return;
    auto& old = State().byName[_name];
    // Has to happen while _name is still the key of the old list. The list stays in the map even
    // when it becomes empty.
    std::erase(old, this);
    _name = std::move(name);
    // Kept oldest first, because a search by name answers with the oldest.
    auto& others = State().byName[_name];
    // With ids 4 and 9 in the list, node 7 goes between them.
    others.insert(std::ranges::upper_bound(others, Id(), {}, [](const SceneNode* node) { return node->Id(); }), this);
}

void SceneNode::SetTag(std::string tag) {
    auto& tagged = State().tagged;
    // A node is listed while its tag is not empty; a change from one tag to another keeps its
    // place.
    if (_tag.empty() && !tag.empty()) tagged.push_back(this);
    if (!_tag.empty() && tag.empty()) std::erase(tagged, this);
    _tag = std::move(tag);
}

void SceneNode::SetActive(bool active) {
    if (_activeSelf == active) return;
    _activeSelf = active;
    // Told even if an inactive ancestor means that UpdateActive finds nothing to change.
    if (_rect) _rect->ActiveChanged();
    UpdateActive();
}

void SceneNode::UpdateActive() {
    if (IsDestroyed()) return;
    const bool active = _activeSelf && CanBeActiveUnder(_parent);
    if (active == _active) return;
    // Stored before the walk, because the children work out their own state from this one. A child
    // that is itself switched off stays inactive, and the walk ends there on its branch.
    _active = active;
    // Callbacks may add, remove or destroy: walk over copies. What is destroyed meanwhile stays in memory.
    const std::vector<Component*> components = _components;
    for (Component* component : components) component->UpdateActive();
    const std::vector<SceneNode*> children = _children;
    for (SceneNode* child : children) child->UpdateActive();
}

// --- Components ---

Component& SceneNode::Attach(std::unique_ptr<Component> owned, const detail::ComponentClass& info) {
    Component* component = owned.release();
    component->_node = this;
    component->_class = &info;
    _components.push_back(component);
    if (_rect) _rect->PartsChanged();

    auto& state = State();
    const auto index = static_cast<size_t>(info.index);
    // Class indices address this table directly: index 7 in a table of 5 makes it 8 long.
    if (state.byClass.size() <= index) state.byClass.resize(index + 1);
    state.byClass[index].push_back(component);
    for (int phase = 0; phase < detail::PhaseCount; ++phase) {
        if (info.inPhase[phase]) state.phases[phase].byOrder[info.order].push_back(component);
    }
    // Marked before OnCreate runs, so handles made there already read as absent.
    if (IsDestroyed()) component->MarkDestroyed();
    NoteArrivalOn(this);

    // Runs after all the entries above, so that on a live node OnCreate can already find its own
    // component by a look-up.
    World::Guard(*component, "OnCreate", [component] { component->OnCreate(); });
    component->_created = true;
    component->UpdateActive();
    // Routines that OnCreate started go on only if the component has really been switched on.
    if (!component->_active) component->StopRoutines();
    return *component;
}

void* SceneNode::Find(const detail::Query& query) const {
    for (Component* component : _components) {
        if (component->IsDestroyed()) continue;
        // The templates turn this void* straight back into a T*, so Cast has to give the address
        // of the T part itself, which for an interface may differ from that of the component.
        if (void* found = detail::Cast(component, query)) return found;
    }
    return nullptr;
}

void* SceneNode::FindInParents(const detail::Query& query) const {
    for (const SceneNode* node = this; node; node = node->_parent) {
        if (void* found = node->Find(query)) return found;
    }
    return nullptr;
}

void* SceneNode::FindInChildren(const detail::Query& query, bool withInactive) const {
    // Nodes below an inactive one are inactive as well, so the whole branch can be left out.
    if (!withInactive && !_active) return nullptr;
    if (void* found = Find(query)) return found;
    for (const SceneNode* child : _children) {
        if (void* found = child->FindInChildren(query, withInactive)) return found;
    }
    return nullptr;
}

// Appends without clearing, so that CollectInChildren can gather a whole branch in one vector.
void SceneNode::Collect(const detail::Query& query, std::vector<void*>& found) const {
    for (Component* component : _components) {
        if (component->IsDestroyed()) continue;
        if (void* part = detail::Cast(component, query)) found.push_back(part);
    }
}

void SceneNode::CollectInChildren(const detail::Query& query, bool withInactive, std::vector<void*>& found) const {
    if (!withInactive && !_active) return;
    Collect(query, found);
    for (const SceneNode* child : _children) child->CollectInChildren(query, withInactive, found);
}

// --- Family ---

SceneNode& SceneNode::Root() {
    SceneNode* node = this;
    while (node->_parent) node = node->_parent;
    return *node;
}
const SceneNode& SceneNode::Root() const { return const_cast<SceneNode*>(this)->Root(); }

bool SceneNode::IsUnder(const SceneNode& ancestor) const {
    for (const SceneNode* node = this; node; node = node->_parent) {
        if (node == &ancestor) return true;
    }
    return false;
}

int SceneNode::SiblingIndex() const {
    const auto& siblings = _parent ? _parent->_children : State().roots;
    // A node on which Destroy was called is off the list: the result is then the number of
    // siblings left.
    return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneNode::SetSiblingIndex(int index) {
    auto& siblings = _parent ? _parent->_children : State().roots;
    // A node that Destroy has taken off the list must not be put back in.
    if (std::erase(siblings, this) == 0) return;
    // The index counts places without this node: in A B C D, moving A to 2 gives B C A D.
    siblings.insert(siblings.begin() + Math::Clamp(index, 0, static_cast<int>(siblings.size())), this);
    if (_parent && _parent->_rect) _parent->_rect->ChildrenChanged();
}

void SceneNode::MoveToLast() { SetSiblingIndex(INT32_MAX); }

void SceneNode::MoveBehind(const SceneNode& sibling) {
    if (&sibling == this || sibling._parent != _parent) return;
    const int target = sibling.SiblingIndex();
    // Taking this node out first shifts a later sibling down by one. In A B C D, A goes behind C
    // with index 2 (B C A D), and D goes behind A with index 1 (A D B C).
    SetSiblingIndex(SiblingIndex() < target ? target : target + 1);
}

SceneNode* SceneNode::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (SceneNode* child : _children) {
        if (child->_name != name) continue;
        if (slash == std::string_view::npos) return child;
        // Siblings may share a name: when the first "Card" has no "ItemList", the next "Card" is
        // tried.
        if (SceneNode* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

SceneNode* SceneNode::FindDescendant(std::string_view name) const {
    if (_name == name) return const_cast<SceneNode*>(this);
    for (SceneNode* child : _children) {
        if (SceneNode* found = child->FindDescendant(name)) return found;
    }
    return nullptr;
}

std::vector<SceneNode*> SceneNode::ChildrenByPrefix(std::string_view prefix) const {
    std::vector<SceneNode*> found;
    for (SceneNode* child : _children) {
        if (child->_name.starts_with(prefix)) found.push_back(child);
    }
    return found;
}

// --- Pose ---

void SceneNode::PoseChanged() {
    // A node whose pose is known has ancestors whose pose is known, so below an unknown one there is nothing to do.
    if (!_worldKnown) return;
    // Cleared first, so that a collider asking for World() from ShapeChanged gets the new pose.
    _worldKnown = false;
    for (Collider* collider = _colliders; collider; collider = collider->_nextOnNode) collider->ShapeChanged();
    for (SceneNode* child : _children) child->PoseChanged();
}

const SceneNode* SceneNode::PoseParent() const { return _rect && _rect->IsScreen() ? nullptr : _parent; }

const Affine& SceneNode::World() const {
    if (!_worldKnown) {
        const Vector2 position = _rect ? _rect->LocalPivot() : Vector2(_localPosition);
        const Affine local = Affine::Pose(position, _localRotation, _localScale);
        const SceneNode* above = PoseParent();
        // Asking the parent makes its pose known before this one is marked as known, which is the
        // rule that lets PoseChanged stop early.
        _world = above ? above->World() * local : local;
        // Depth only adds up, untouched by the parent's rotation and scale: 2 under 5 gives 7.
        _worldZ = _localPosition.z + (above ? above->WorldZ() : 0.0f);
        _worldKnown = true;
    }
    return _world;
}

// World() is called for its side effect: it brings _worldZ up to date.
float SceneNode::WorldZ() const { return World(), _worldZ; }

// Braces evaluate from left to right, so World() has refreshed _worldZ before it is read.
Vector3 SceneNode::Position() const { return {World().offset, _worldZ}; }

void SceneNode::SetPosition(Vector3 position) {
    const SceneNode* above = PoseParent();
    SetLocalPosition(
        Vector3{above ? above->ToLocal(position) : Vector2(position), position.z - (above ? above->WorldZ() : 0.0f)});
}
void SceneNode::SetPosition(Vector2 position) { SetPosition(Vector3{position, WorldZ()}); }

Vector3 SceneNode::LocalPosition() const {
    return _rect ? Vector3{_rect->LocalPivot(), _localPosition.z} : _localPosition;
}

void SceneNode::SetLocalPosition(Vector3 position) {
    // A rectangle takes its place from its pivot, so an equal _localPosition does not show that it
    // is there already.
    if (!_rect && position == _localPosition) return;
    if (_rect) _rect->MoveLocalPivotTo(position);
    _localPosition = position;
    PoseChanged();
    // Told last, when World() already gives the new place.
    if (_body) _body->WasPlaced();
}
void SceneNode::SetLocalPosition(Vector2 position) { SetLocalPosition(Vector3{position, _localPosition.z}); }

float SceneNode::Rotation() const {
    const SceneNode* above = PoseParent();
    // The sum is not wrapped: 350 under a parent at 30 reads as 380.
    return _localRotation + (above ? above->Rotation() : 0.0f);
}
void SceneNode::SetRotation(float degrees) {
    const SceneNode* above = PoseParent();
    SetLocalRotation(degrees - (above ? above->Rotation() : 0.0f));
}

void SceneNode::SetLocalRotation(float degrees) {
    if (degrees == _localRotation) return;
    _localRotation = degrees;
    PoseChanged();
    if (_rect) _rect->PoseWasSet();
}

void SceneNode::SetLocalScale(Vector2 scale) {
    if (scale == _localScale) return;
    _localScale = scale;
    PoseChanged();
    if (_rect) _rect->PoseWasSet();
}

Vector2 SceneNode::WorldScale() const {
    const SceneNode* above = PoseParent();
    return above ? above->WorldScale() * _localScale : _localScale;
}

Affine SceneNode::DrawnWorld() const {
    Affine drawn = World();
    for (const SceneNode* node = this; node; node = node->_parent) {
        // Climbs the real parents, not the pose parents, and adds the offset of each body on the
        // way; rotation and scale stay those of World().
        if (node->_body) drawn.offset += node->_body->DrawnOffset();
    }
    return drawn;
}
