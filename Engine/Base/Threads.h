// Starts a thread, or returns false when the system has none to spare. That must not end the game: the caller then does
// the work itself.
//
//     if (!Threads::TryStart(_reader, [this] { Read(); })) Read();
#pragma once

#include <system_error>
#include <utility>

#include "Engine/Base/Log.h"

namespace Threads {

template <class Thread, class... Work>
bool TryStart(Thread& thread, Work&&... work) {
    try {
        thread = Thread(std::forward<Work>(work)...);
        return true;
    } catch (const std::system_error& error) {
        Log::Warning("A thread can't be started: {}", error.what());
        return false;
    }
}

}  // namespace Threads
