/*
 * Holds the store that the process uses, a StandInStore until Use puts another in its place, and
 * turns its callbacks into Pending answers. Ask returns at once, and the answer completes the
 * Pending later on the main thread.
 */
#include <exception>

#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/MainThread.h"
#include "Platform/IStorePlatform.h"
#include "Platform/StandInStore.h"

namespace {

ProcessState<std::shared_ptr<IStorePlatform>> s_store{
    []() -> std::shared_ptr<IStorePlatform> { return std::make_shared<StandInStore>(); }};

}  // namespace

IStorePlatform& StorePlatform::Current() { return **s_store; }
void StorePlatform::Use(std::shared_ptr<IStorePlatform> store) { *s_store = std::move(store); }

Pending<StoreAnswer> StorePlatform::Ask(const std::string& name,
                                        const std::function<void(IStorePlatform&, OnStoreAnswer)>& question) {
    const Pending<StoreAnswer> pending;
    // Posted to the main thread like the store's events, so that both are handled in the order in which they came.
    const auto answer = [name, pending](const StoreAnswer& given) {
        MainThread::Post([name, pending, given] {
            // An answer that doesn't complete the question isn't logged.
            if (pending.Complete(given) && !given.Ok) {
                Log::Warning("[QUOR] {} failed {} {}", name, given.Code, given.Message);
            }
        });
    };
    try {
        question(Current(), answer);
    } catch (const std::exception& error) {
        // Takes the same way as a real answer, so whoever waits for the Pending gets a failure
        // instead of waiting on.
        answer({.Message = error.what()});
    }
    return pending;
}
