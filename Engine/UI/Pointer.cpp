// Turns the window's reports of mouse and fingers into events for elements, or for the world where no element is.
#include <algorithm>
#include <deque>

#include "Engine/App/Screen.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/TextField.h"

namespace {

constexpr float DragThreshold = 10.0f;  // canvas units
constexpr double DoubleClickSeconds = 0.3;

// A tap on an element that has just appeared was aimed at the element that was there before, and is ignored. All times
// in seconds that the player had to look at the screen.
constexpr double LongestHabit = 1.0;     // since the last tap: after that, a new tap is always aimed at what is there
constexpr double ShortestAnswer = 0.25;  // since the old element went: no player reacts to the new one any faster
constexpr double ShortestStop = 0.4;     // the same for a player who is tapping fast and needs longer to stop

// Taps at most this far apart count as taps on the same place.
constexpr float SamePlace = 0.05f;  // of the screen's height
// 7.5 mm on a phone that is held sideways.
constexpr float ThumbSize = 0.1042f;  // of the screen's height
// Seconds. A longer frame, as when a window opens, counts as this: the player saw a still picture meanwhile.
constexpr float LongestSeenFrame = 0.1f;

// Remembers a node by the names from it up to the root. When a list is rebuilt under a finger, all its buttons are new
// nodes, but the one with the same names is the same button to the player. A window that was created anew isn't the
// same: it asks something else.
class Place {
public:
    Place() = default;
    explicit Place(SceneNode* node) {
        for (; node; node = node->Parent()) {
            _steps.push_back({node, node->Name(), NamesakesBefore(*node), node->Get<Canvas>() != nullptr});
        }
    }

    // Whether this is the remembered node, or a new one with the same names: rows and cards are named after what they
    // show. True also when no node was remembered and none is given.
    bool Was(const SceneNode* node) const {
        if (!_steps.empty() && _steps.front().node && _steps.front().node != node) return false;
        for (const Step& step : _steps) {
            if (!node || node->Name() != step.name || (step.isWindow && step.node != node)) return false;
            node = node->Parent();
        }
        return !node;
    }

    // The node that has this place now: found by the names below the nearest ancestor that still exists.
    SceneNode* Find() const {
        const auto survivor = std::ranges::find_if(_steps, [](const Step& step) { return bool(step.node); });
        if (survivor == _steps.end()) return nullptr;
        SceneNode* node = survivor->node.Get();
        for (auto step = survivor; node && step != _steps.begin();) {
            --step;
            node = step->isWindow ? nullptr : Child(*node, *step);
        }
        return node;
    }

private:
    struct Step {
        Ref<SceneNode> node;
        std::string name;
        int namesakesBefore;  // rows often share one name
        bool isWindow;        // has a canvas of its own
    };

    static int NamesakesBefore(const SceneNode& node) {
        int count = 0;
        if (!node.Parent()) return count;
        for (const SceneNode* sibling : node.Parent()->Children()) {
            if (sibling == &node) break;
            count += sibling->Name() == node.Name();
        }
        return count;
    }
    static SceneNode* Child(const SceneNode& parent, const Step& step) {
        int before = step.namesakesBefore;
        for (SceneNode* child : parent.Children()) {
            if (child->Name() == step.name && before-- == 0) return child;
        }
        return nullptr;
    }

    std::vector<Step> _steps;  // from the node up
};

// A recent tap or drag, and the element that it hit. Times are values of State::seen.
struct Tap {
    int pointer = 0;
    Rect around;  // a new tap in here is probably aimed at the same element
    Vector2 position;
    Place met;
    bool isDrag = false;    // of that element; the finger may have left it
    double there = -10.0;   // when the element was last there
    double lifted = -10.0;  // when the finger was lifted
};

// What is remembered of the mouse or of one finger between two events.
struct Pointer {
    int id = 0;
    Vector2 position, pressPosition;
    bool held = false, dragging = false, mayClick = false;
    Ref<SceneNode> pressed, clicked, dragged;  // the nodes that took the press, and would take a click or a drag
    Place pressedPlace, clickedPlace;
    uint32_t draggedId = 0;  // of the node, which may be gone
    Ref<SceneNode> hovered;
    Ref<SceneNode> lastClicked;
    double lastClickAt = -1.0;
    int clickCount = 0;
    double pressedAt = 0.0;
    Tap tap;                 // of this press; if it came too soon, the earlier tap that it repeats
    bool isTooSoon = false;  // aimed at an element that is gone: can hold and drag the new one, but not tap it
};

struct State {
    std::deque<Pointer> pointers;
    Ref<SceneNode> selected;
    double seen = 0.0;      // clock that counts long frames as LongestSeenFrame
    std::vector<Tap> taps;  // recent ones
    Tap enter;              // the last press of Enter, which taps the selected button
};
ProcessState<State> s_state;

Pointer& Find(int id) {
    auto& pointers = s_state->pointers;
    const auto found = std::ranges::find(pointers, id, &Pointer::id);
    if (found != pointers.end()) return *found;
    pointers.emplace_back().id = id;
    return pointers.back();
}

// --- Finding and calling handlers ---

enum class Who { Active, HiddenToo };

template <class Handler>
std::vector<std::pair<Component*, Handler*>> HandlersOn(const SceneNode& node, Who who = Who::Active) {
    std::vector<std::pair<Component*, Handler*>> found;
    for (Handler* handler : node.GetAll<Handler>()) {
        auto* component = dynamic_cast<Component*>(handler);
        if (component && (who == Who::HiddenToo ? component->IsEnabled() : component->IsActive())) {
            found.emplace_back(component, handler);
        }
    }
    return found;
}

// The node itself or its nearest ancestor with an active handler.
template <class... Handlers>
SceneNode* Nearest(SceneNode* node) {
    while (node && (HandlersOn<Handlers>(*node).empty() && ...)) node = node->Parent();
    return node;
}

template <class Handler>
void Send(const Ref<SceneNode>& node, void (Handler::*method)(PointerEvent&), PointerEvent& event, const char* moment,
          Who who = Who::Active) {
    if (!node) return;
    for (const auto& [component, handler] : HandlersOn<Handler>(*node, who)) {
        // A handler before it may have switched it off or destroyed it.
        if (who == Who::HiddenToo ? component->IsDestroyed() : !World::IsReady(*component)) continue;
        World::Guard(*component, moment, [&, handler = handler] { (handler->*method)(event); });
    }
}

PointerEvent Describe(const Pointer& pointer, SceneNode* hit) {
    PointerEvent event;
    event.pointer = pointer.id;
    event.position = pointer.position;
    event.pressPosition = pointer.pressPosition;
    event.isDragging = pointer.dragging;
    event.hit = hit;
    event.pressed = pointer.pressed;
    event.dragged = pointer.dragging ? pointer.dragged : nullptr;
    return event;
}

// --- World taps and hovering ---

void TapWorld(PointerEvent& event) {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Vector2 point = camera->ScreenToWorld(event.position);
    const Collider* nearest = nullptr;
    for (const Collider* collider : Physics::OverlapCircle(point, 0.0f)) {
        if (collider->IsTrigger()) continue;
        if (!nearest || Distance(collider->Center(), point) < Distance(nearest->Center(), point)) nearest = collider;
    }
    if (nearest) Send(Nearest<IWorldTap>(&nearest->Node()), &IWorldTap::OnWorldTap, event, "OnWorldTap");
}

void Hover(Pointer& pointer, SceneNode* hit) {
    SceneNode* over = Nearest<IPointerEnter, IPointerExit>(hit);
    if (pointer.hovered == over) return;
    PointerEvent event = Describe(pointer, hit);
    const Ref<SceneNode> left = std::exchange(pointer.hovered, over);
    Send(left, &IPointerExit::OnPointerExit, event, "OnPointerExit");
    Send(pointer.hovered, &IPointerEnter::OnPointerEnter, event, "OnPointerEnter");
}

// --- Which element a tap was aimed at ---

SceneNode* ElementFor(int pointer, Vector2 pixels) {
    return pointer == 0 ? Pointers::ElementAt(pixels) : Pointers::ElementForFinger(pixels);
}

SceneNode* AnswerOf(SceneNode* hit) { return Nearest<IPointerClick, IPointerDown, IPointerUp>(hit); }

// The node that would handle a tap there, or the hit element when none does.
SceneNode* AnswerAt(int pointer, Vector2 pixels) {
    SceneNode* hit = ElementFor(pointer, pixels);
    SceneNode* answer = AnswerOf(hit);
    return answer ? answer : hit;
}

Tap TapAt(const Pointer& pointer) {
    const float near = SamePlace * Screen::Size().y;
    return {.pointer = pointer.id,
            .around = Rect::FromMinMax(pointer.position, pointer.position).GrownBy({near, near}),
            .position = pointer.position,
            .met = Place(AnswerAt(pointer.id, pointer.position)),
            .there = s_state->seen,
            .lifted = s_state->seen};
}

// Whether a finger at this point hits the element of an earlier tap or drag.
bool Meets(const Tap& before, Vector2 pixels) {
    if (!before.isDrag) return before.met.Was(AnswerAt(before.pointer, pixels));
    SceneNode* node = Pointers::ElementAt(pixels);
    while (node && !before.met.Was(node)) node = node->Parent();  // a list is dragged by any of its rows
    return node;
}

void Watch(Tap& tap) {
    if (Meets(tap, tap.position)) tap.there = s_state->seen;
}

bool IsOver(const Tap& tap) {
    const double away = s_state->seen - tap.lifted, gone = s_state->seen - tap.there;
    return away > LongestHabit || gone > (away > ShortestAnswer ? ShortestAnswer : ShortestStop);
}

// When an element has just been replaced by another one, a new press there is still aimed at the old one. Returns the
// earlier tap on the old element, or null when the press is aimed at what is there now.
const Tap* MeantLike(const Pointer& pointer) {
    const auto tap = std::ranges::find_if(s_state->taps, [&](const Tap& before) {
        return !IsOver(before) && before.around.Contains(pointer.position) && !Meets(before, pointer.position) &&
               !Meets(before, before.position);
    });
    return tap == s_state->taps.end() ? nullptr : &*tap;
}

// Enter presses the selected button.
void TapSelected() {
    SceneNode* selected = Pointers::Selected();
    Tap& last = s_state->enter;
    const bool isMeant = IsOver(last) || last.met.Was(selected);
    if (isMeant) last = {.met = Place(selected), .there = s_state->seen};
    last.lifted = s_state->seen;
    Button* button = selected && isMeant ? selected->Get<Button>() : nullptr;
    if (button) button->Click();
}

// --- Pressing ---

// A press that comes too soon after its element appeared can't tap it, but can hold or drag it: when a window closes,
// the player steers the stick below it or aims a skill at once.
void Press(Pointer& pointer) {
    Hover(pointer, Pointers::ElementAt(pointer.position));
    SceneNode* hit = ElementFor(pointer.id, pointer.position);
    const Tap* before = MeantLike(pointer);
    pointer.isTooSoon = before;
    pointer.tap = before ? *before : TapAt(pointer);
    pointer.held = true;
    pointer.dragging = false;
    pointer.pressPosition = pointer.position;
    pointer.pressedAt = s_state->seen;
    pointer.clicked = Nearest<IPointerClick>(hit);
    pointer.dragged = Nearest<IDrag>(hit);
    SceneNode* down = Nearest<IPointerDown>(hit);
    pointer.pressed = down ? down : Nearest<IPointerUp, IPointerClick>(hit);
    pointer.pressedPlace = Place(pointer.pressed.Get());
    pointer.clickedPlace = Place(pointer.clicked.Get());

    if (!hit || !hit->GetInParents<TextField>()) Pointers::Select(nullptr);
    PointerEvent event = Describe(pointer, hit);
    event.mayClick = !pointer.isTooSoon;
    if (!hit && event.mayClick) TapWorld(event);
    for (SceneNode* node = pointer.dragged.Get(); node; node = Nearest<IDrag>(node->Parent())) {
        Send(Ref<SceneNode>(node), &IDrag::OnDragReady, event, "OnDragReady");
    }
    pointer.mayClick = event.mayClick;
    Send(down, &IPointerDown::OnPointerDown, event, "OnPointerDown");
}

// If a pressed node was rebuilt, the new node with the same names takes over the press.
void PassOn(Pointer& pointer) {
    if (!pointer.held) return;
    if (!pointer.clicked) pointer.clicked = pointer.clickedPlace.Find();
    if (pointer.pressed) return;
    pointer.pressed = pointer.pressedPlace.Find();
    if (!pointer.pressed || pointer.dragging) return;
    for (Control* control : pointer.pressed->GetAll<Control>()) control->Hold();
}

bool HasMoved(const Pointer& pointer, const SceneNode* on) {
    const UiRect* rect = on ? on->Rect() : nullptr;
    const Canvas* canvas = rect ? rect->RootCanvas() : nullptr;
    const float scale = canvas ? canvas->ScaleFactor() : 1.0f;
    return Distance(pointer.position, pointer.pressPosition) >= DragThreshold * scale;
}

bool IsFarEnough(const Pointer& pointer) {
    for (const auto& [component, handler] : HandlersOn<IDrag>(*pointer.dragged)) {
        if (handler->DragsAtOnce()) return true;
    }
    return HasMoved(pointer, pointer.dragged.Get());
}

void BeginDrag(Pointer& pointer, SceneNode* hit) {
    PointerEvent event = Describe(pointer, hit);
    event.delta = pointer.position - pointer.pressPosition;
    event.dragged = pointer.dragged;
    event.isDragging = true;
    Send(pointer.dragged, &IBeginDrag::OnBeginDrag, event, "OnBeginDrag");
    pointer.dragged = event.dragged;  // a handler may have refused
    if (!pointer.dragged) return;
    pointer.dragging = true;
    pointer.draggedId = pointer.dragged->Id();
    pointer.mayClick = false;
    pointer.tap = {.around = pointer.dragged->Rect()->ScreenRect(),
                   .position = pointer.pressPosition,
                   .met = Place(pointer.dragged.Get()),
                   .isDrag = true,
                   .there = s_state->seen,
                   .lifted = s_state->seen};
    if (pointer.pressed && pointer.pressed != pointer.dragged) {
        for (Control* control : pointer.pressed->GetAll<Control>()) control->LetGo();
    }
}

void Move(Pointer& pointer, Vector2 position) {
    const Vector2 delta = position - std::exchange(pointer.position, position);
    SceneNode* hit = Pointers::ElementAt(position);
    Hover(pointer, hit);
    if (!pointer.held || !pointer.dragged || delta == Vector2{}) return;

    PointerEvent event = Describe(pointer, hit);
    event.delta = delta;
    if (!pointer.dragging) {
        if (!IsFarEnough(pointer)) return;
        BeginDrag(pointer, hit);
        if (!pointer.dragging) return;
        event = Describe(pointer, hit);
        event.delta = position - pointer.pressPosition;
    }
    Send(pointer.dragged, &IDrag::OnDrag, event, "OnDrag");
    if (event.dragged) return;
    pointer.dragged = nullptr;
    pointer.dragging = false;
}

void Click(Pointer& pointer, PointerEvent event) {
    const bool again = pointer.lastClicked && pointer.lastClicked == pointer.clicked &&
                       Clock::RealNow() - pointer.lastClickAt <= DoubleClickSeconds;
    pointer.clickCount = again ? pointer.clickCount + 1 : 1;
    pointer.lastClicked = pointer.clicked;
    pointer.lastClickAt = Clock::RealNow();
    event.clickCount = pointer.clickCount;
    Send(pointer.clicked, &IPointerClick::OnPointerClick, event, "OnPointerClick");
}

void Drop(const Pointer& pointer, PointerEvent event) {
    for (SceneNode* element : Pointers::ElementsAt(pointer.position)) {
        SceneNode* target = Nearest<IDrop>(element);
        if (!target) continue;
        event.hit = element;
        return Send(target, &IDrop::OnDrop, event, "OnDrop");
    }
}

// Whether releasing the pointer here clicks the pressed node. It does, too, when the node has moved away from under a
// finger that stayed in its place.
bool IsOnClicked(const Pointer& pointer) {
    const auto isAt = [&pointer](Vector2 pixels) {
        return pointer.clicked == Nearest<IPointerClick>(ElementFor(pointer.id, pixels));
    };
    if (isAt(pointer.position)) return true;
    const bool stays = Distance(pointer.position, pointer.pressPosition) <= SamePlace * Screen::Size().y;
    return stays && !isAt(pointer.pressPosition) && isAt(pointer.clicked->Rect()->ScreenRect().Center());
}

// A cancelled press ends without a click or a drop.
void Release(Pointer& pointer, bool cancelled) {
    if (!pointer.held) return;
    PassOn(pointer);
    if (!cancelled) {
        pointer.tap.lifted = s_state->seen;
        s_state->taps.push_back(pointer.tap);
    }
    // A press as short as this was a tap, which isn't allowed when it came too soon.
    cancelled |= pointer.isTooSoon && s_state->seen - pointer.pressedAt <= DoubleClickSeconds;
    SceneNode* hit = Pointers::ElementAt(pointer.position);
    PointerEvent event = Describe(pointer, hit);
    event.isCancelled = cancelled;
    const bool clicks = !cancelled && pointer.mayClick && pointer.clicked && IsOnClicked(pointer);
    pointer.held = false;
    Send(pointer.pressed, &IPointerUp::OnPointerUp, event, "OnPointerUp", Who::HiddenToo);
    if (clicks) Click(pointer, event);
    if (std::exchange(pointer.dragging, false)) {
        if (!cancelled) Drop(pointer, event);
        Send(pointer.dragged, &IEndDrag::OnEndDrag, event, "OnEndDrag", Who::HiddenToo);
    }
    pointer.pressed = pointer.clicked = pointer.dragged = nullptr;
    pointer.pressedPlace = pointer.clickedPlace = {};
    if (pointer.id != 0) Hover(pointer, nullptr);  // a lifted finger hovers over nothing
}

void Wheel(Pointer& pointer, Vector2 notches) {
    SceneNode* hit = Pointers::ElementAt(pointer.position);
    PointerEvent event = Describe(pointer, hit);
    event.wheel = notches;
    Send(Nearest<IWheel>(hit), &IWheel::OnWheel, event, "OnWheel");
}

using Kind = Input::PointerChange::Kind;

// A fast mouse reports many movements per frame: only the last of a row counts.
bool IsOvertaken(const std::vector<Input::PointerChange>& changes, size_t index) {
    if (changes[index].kind != Kind::Move) return false;
    for (size_t next = index + 1; next < changes.size(); ++next) {
        if (changes[next].pointer == changes[index].pointer) return changes[next].kind == Kind::Move;
    }
    return false;
}

}  // namespace

SceneNode* Pointers::ElementForFinger(Vector2 pixels) {
    SceneNode* hit = ElementAt(pixels);
    const SceneNode* answer = AnswerOf(hit);
    const float thumb = ThumbSize * Screen::Size().y;
    SceneNode* nearest = nullptr;
    float least = thumb;
    for (Control* control : Scene::FindAll<Control>()) {
        if (dynamic_cast<IDrag*>(control)) continue;  // a slider would take the drag of the list around it
        // If the finger hit an element that takes taps, only a control within it can take this one: a row's button.
        if (answer && (answer == &control->Node() || !control->Node().IsUnder(*answer))) continue;
        const Rect rect = control->Node().Rect()->ScreenRect();
        const Vector2 way = pixels - Math::Max(rect.Min(), Math::Min(pixels, rect.Max()));
        const Vector2 room = Vector2{thumb, thumb} - rect.Size();
        if (std::abs(way.x) > std::max(room.x, 0.0f) || std::abs(way.y) > std::max(room.y, 0.0f)) continue;
        if (way.Length() >= least || !control->IsActive() || !control->IsInteractable()) continue;
        const SceneNode* seen = ElementAt(Math::Lerp(pixels - way, rect.Center(), 0.1f));
        if (!seen || !seen->IsUnder(control->Node())) continue;
        nearest = &control->Node();
        least = way.Length();
    }
    return nearest ? nearest : hit;
}

SceneNode* Pointers::Selected() {
    SceneNode* node = s_state->selected.Get();
    return node && node->IsActive() ? node : nullptr;
}

void Pointers::Select(SceneNode* node) {
    const Ref<SceneNode> before = std::exchange(s_state->selected, node);
    if (before == node) return;
    for (const Ref<SceneNode>& changed : {before, Ref<SceneNode>(node)}) {
        if (!changed) continue;
        for (Control* control : changed->GetAll<Control>()) control->ShowState();
    }
}

void Pointers::EndLife(Component& component) {
    for (const Pointer& pointer : s_state->pointers) {
        if (!pointer.dragging || pointer.draggedId != component.Node().Id()) continue;
        auto* handler = dynamic_cast<IEndDrag*>(&component);
        if (!handler) continue;
        PointerEvent event = Describe(pointer, nullptr);
        event.isCancelled = true;
        World::Guard(component, "OnEndDrag", [&] { handler->OnEndDrag(event); });
    }
}

void Pointers::Process() {
    Canvas::FollowScreen();
    s_state->seen += std::min(Clock::RealDelta(), LongestSeenFrame);
    for (Pointer& pointer : s_state->pointers) {
        PassOn(pointer);
        if (pointer.held) Watch(pointer.tap);
    }
    std::ranges::for_each(s_state->taps, Watch);
    std::erase_if(s_state->taps, IsOver);
    const std::vector<Input::PointerChange> changes = Input::PointerChanges();
    for (size_t i = 0; i < changes.size(); ++i) {
        const auto& change = changes[i];
        if (IsOvertaken(changes, i)) continue;
        Pointer& pointer = Find(change.pointer);
        switch (change.kind) {
            case Kind::Press:
                Release(pointer, true);  // a press that was never reported as ended
                pointer.position = change.position;
                Press(pointer);
                break;
            case Kind::Move: Move(pointer, change.position); break;
            case Kind::Release:
                Move(pointer, change.position);
                Release(pointer, false);
                break;
            case Kind::Wheel:
                pointer.position = change.position;
                Wheel(pointer, change.wheel);
                break;
            case Kind::Cancel: Release(pointer, true); break;
        }
    }
    // Elements also move under a mouse that rests.
    for (Pointer& pointer : s_state->pointers) {
        if (pointer.id == 0 || pointer.held) Hover(pointer, ElementAt(pointer.position));
    }

    if (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter)) TapSelected();
    Control::FadeAll();
}
