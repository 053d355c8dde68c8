/*
 * Checks in which order an Event calls its handlers and what happens when they change the list,
 * lose their owner, throw or destroy the event, then what the Log prints and keeps. The handlers
 * write what they hear into s_calls, and a test compares that list with the calls it expects. The
 * list is global, so the fixture empties it before each test, while the event itself is new every
 * time.
 */
#include "Engine/Base/Event.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "Engine/Base/Log.h"

namespace {

std::vector<std::string> s_calls;

struct Listener {
    std::string Name = "listener";
    void Hear(int value) { s_calls.push_back(Name + std::to_string(value)); }
    void HearToo(int value) { s_calls.push_back(Name + "Too" + std::to_string(value)); }
};

// A listener whose life is watched, the way the scene does it for its components.
struct Mortal : Listener {
    std::shared_ptr<bool> Life = std::make_shared<bool>(true);
};
struct MortalLife {
    std::weak_ptr<bool> Life;
    explicit operator bool() const { return !Life.expired(); }
};
// Nothing here calls this by name: Event finds it through the type of the owner when a Mortal is
// given to Add. A plain Listener has no such function and isn't watched.
MortalLife LifeOf(const Mortal* mortal) { return {mortal->Life}; }

void Free(int value) { s_calls.push_back("free" + std::to_string(value)); }

using Calls = std::vector<std::string>;

struct EventTest : testing::Test {
    void SetUp() override { s_calls.clear(); }
    Event<int> Changed;
};

}  // namespace

TEST_F(EventTest, RemovalTakesTheLastMatch) {
    Listener a{"a"}, b{"b"};
    Changed.Add(&a, &Listener::Hear);
    Changed.Add(&b, &Listener::Hear);
    Changed.Add(&a, &Listener::HearToo);
    Changed.Add(&a, &Listener::Hear);
    Changed.Add(&Free);
    const Subscription lambda = Changed.Add([](int) { s_calls.push_back("lambda"); });

    // Hear of a is in the list twice, first and fourth. Taking the fourth leaves a1 ahead of b1;
    // taking the first would put it behind aToo1.
    EXPECT_TRUE(Changed.Remove(&a, &Listener::Hear));
    EXPECT_TRUE(Changed.Remove(lambda));
    EXPECT_FALSE(Changed.Remove(lambda));
    Changed(1);
    EXPECT_EQ(s_calls, (Calls{"a1", "b1", "aToo1", "free1"}));

    s_calls.clear();
    EXPECT_TRUE(Changed.Remove(&Free));
    Changed.RemoveAll(&a);
    Changed(2);
    EXPECT_EQ(s_calls, (Calls{"b2"}));
}

TEST_F(EventTest, HandlersMayChangeTheListAndRaiseAgain) {
    Subscription last;
    // A raise calls the handlers that were there when it began. So raise 1 still reaches last,
    // though it has been removed, but not the Free added meanwhile. Raise 2 starts with the
    // changed list: last is gone, the first Free is heard, and the one added during raise 2 is
    // not.
    Changed.Add([&](int value) {
        s_calls.push_back("first" + std::to_string(value));
        Changed.Remove(last);
        Changed.Add(&Free);
        if (value == 1) Changed(2);
    });
    last = Changed.Add([](int value) { s_calls.push_back("last" + std::to_string(value)); });
    Changed(1);
    EXPECT_EQ(s_calls, (Calls{"first1", "first2", "free2", "last1"}));
}

TEST_F(EventTest, DestroyedOwnersAreSkippedEvenDuringARaise) {
    auto mortal = std::make_unique<Mortal>();
    // Unlike a handler that is removed during a raise, one whose owner has died must not be called
    // any more, be it a method or a lambda.
    Changed.Add([&](int) { mortal.reset(); });
    Changed.Add(mortal.get(), &Listener::Hear);
    Changed.Add(mortal.get(), [](int) { s_calls.push_back("lambda"); });
    Changed(1);
    EXPECT_TRUE(s_calls.empty());
}

// Copying the list for each of them made hundreds of monsters stall a frame.
TEST_F(EventTest, ManySubscriptionsCostLittle) {
    constexpr int Count = 100000;
    // Built in full before the first Add, as the event keeps addresses into it.
    std::vector<Listener> listeners(Count);
    for (Listener& listener : listeners) Changed.Add(&listener, &Listener::Hear);
    Changed(1);
    EXPECT_EQ(s_calls.size(), size_t{Count});
}

TEST_F(EventTest, SurvivesItsOwnDestructionAndThrowingHandlers) {
    auto event = std::make_unique<Event<>>();
    event->Add([&] {
        // This destroys the event while its own handler runs, so the raise has to keep the
        // handlers alive until it is through with them.
        event.reset();
        throw std::runtime_error("broken on purpose");
    });
    Listener listener;
    // The owner's type is put into the log, so that one can tell whose handler failed.
    event->Add(&listener, [] { throw std::runtime_error("deaf"); });
    event->Add([] { s_calls.push_back("still told"); });
    (*event)();
    EXPECT_EQ(s_calls, (Calls{"still told"}));
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "broken on purpose"));
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "Listener failed: deaf"));
}

TEST(Log, PrintsOnlyWarningsAndErrors) {
    testing::internal::CaptureStderr();
    Log::PrintToTerminal(true);
    Log::Info("a heartbeat");
    Log::Warning("a file is missing");
    Log::PrintToTerminal(false);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: a file is missing\n");
}

TEST(Log, RemembersTheLatestEntries) {
    Log::Clear();
    // Without arguments the text is not a format, so braces in it are kept. This matters for
    // messages that quote a file or an error.
    Log::Warning("{0} as it stands");
    Log::Error("{} of {}", 1, "two");
    ASSERT_EQ(Log::Entries().size(), 2u);
    EXPECT_EQ(Log::Entries()[0].message, "{0} as it stands");
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "1 of two"));
    EXPECT_FALSE(Log::Contains(Log::Level::Warning, "1 of two"));

    // Far more than are kept: the oldest entries go and the newest stays last.
    for (int i = 0; i < 5000; ++i) Log::Info("{}", i);
    EXPECT_LE(Log::Entries().size(), 1000u);
    EXPECT_EQ(Log::Entries().back().message, "4999");
}
