/*
 * Links each state into a list for its life at first use, so that ResetAll can discard them
 * together.
 */
#include "Engine/Base/SharedState.h"

#include <cstddef>

namespace {

detail::SharedStateBase* s_youngest[static_cast<size_t>(detail::StateLife::Count)];

}  // namespace

void detail::SharedStateBase::Register(StateLife life) {
    // States stay linked after ResetAll; linking one again would close the list into a loop.
    if (_registered) return;
    _registered = true;
    _next = s_youngest[static_cast<size_t>(life)];
    s_youngest[static_cast<size_t>(life)] = this;
}

void detail::SharedStateBase::ResetAll(StateLife life) {
    for (SharedStateBase* state = s_youngest[static_cast<size_t>(life)]; state; state = state->_next) state->Discard();
}
