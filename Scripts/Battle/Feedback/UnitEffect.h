// The base of what a status looks like on a unit: burning, frozen, stunned, charmed. It hangs under the unit as a child
// with a name of its own, lasts for a while and ends by itself; applying it again renews the one that is there. What it
// draws on its node and below is no part of the unit's body.
//
//     class CharmHeart : public UnitEffect { void OnBegin() override; void OnTick(float delta) override; };
//     UnitEffect::Apply<CharmHeart>(enemy, "CharmKissCharmed", 3.0f, UnitEffect::Renew::KeepLonger);
#pragma once

#include <algorithm>

#include "Battle/Units/NonBodyOverlay.h"
#include "Engine/Scene/SceneNode.h"

class UnitEffect : public NonBodyOverlay {
public:
    enum class Renew { KeepLonger, Replace };  // which of the two times counts

    template <class T>
    static T* Apply(SceneNode* unit, const char* name, float seconds, Renew renew);
    static void Remove(SceneNode* unit, const char* name);

    float Remaining() const { return _remaining; }
    void OnLateFrame() override;

protected:
    SceneNode& Unit() const { return *Node().Parent(); }
    void KeepAt(Vector3 fromUnit) { Node().SetPosition(Unit().Position() + fromUnit); }  // whatever the unit's scale
    virtual void OnBegin() {}      // once, when it is on its unit
    virtual void OnRenewed() {}    // applied once more
    virtual void OnTick(float) {}  // every frame, with the game time since the last one
    virtual void OnEnd() {}        // its time is over or it was removed; the unit may be gone as well

    void OnDestroy() override { OnEnd(); }

private:
    float _remaining = 0.0f;  // game seconds
};

template <class T>
T* UnitEffect::Apply(SceneNode* unit, const char* name, float seconds, Renew renew) {
    if (!unit || seconds <= 0.0f) return nullptr;
    if (SceneNode* known = unit->FindChild(name)) {
        UnitEffect* effect = known->Get<T>();
        effect->_remaining = renew == Renew::Replace ? seconds : std::max(effect->_remaining, seconds);
        effect->OnRenewed();
        return static_cast<T*>(effect);
    }
    UnitEffect& effect = SceneNode::Create(name, unit).template Add<T>();
    effect._remaining = seconds;
    effect.OnBegin();
    return static_cast<T*>(&effect);
}
