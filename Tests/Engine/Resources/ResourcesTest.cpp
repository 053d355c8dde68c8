/*
 * Writes a few 8 by 4 pictures, a text, a broken picture and a settings file to the temporary
 * cache, starts Resources on that folder and checks what its lookups answer. The start decides
 * which files are known, so a test that adds files later has to reset and start again before it
 * can load them by path. What is loaded is shared by all tests, which is why each one begins and
 * ends with a reset.
 */
#include "Engine/Resources/Resources.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Sprite.h"
#include "Tests/Support/TestSounds.h"

// A small folder of resources of its own.
class ResourcesTest : public testing::Test {
protected:
    void SetUp() override {
        Resources::Reset();
        // The folder outlives a test. A leftover such as Late.png would be known at the next start
        // and break the test that expects it to be unknown.
        Files::Delete(_root);
        for (const char* name : {"Walk/b_02", "Walk/b_10", "Walk/B_01", "Walk/Deep/a", "Letter", "Lone"}) Draw(name);
        Files::Write(_root + "/Letter.json", "{\"a\":1}");
        Files::Write(_root + "/Broken.png", "no picture");
        // The keys are path prefixes, and "Walk/Deep/a" matches both of them.
        Files::Write(_root + "/pictures.json",
                     R"({"Walk/": {"density": 64, "pivot": [0.5, 0], "border": [1, 2, 3, 4]},
                         "Walk/Deep/": {"density": 4, "filter": "point"}})");
        Resources::Start(_root);
    }
    void TearDown() override { Resources::Reset(); }

    void Draw(const std::string& name) const {
        const TexturePtr texture = Texture::Create(8, 4);
        texture->Fill({1, 0, 0});
        ASSERT_TRUE(texture->SavePng(_root + "/" + name + ".png"));
    }

    std::string _root = Files::Join(Folders::TemporaryCache(), "resources");
};

TEST_F(ResourcesTest, PathsWithoutExtensionFindEveryKind) {
    EXPECT_EQ(Resources::LoadTexture("Letter")->Width(), 8);
    EXPECT_EQ(Resources::LoadSprite("Letter")->GetTexture(), Resources::LoadTexture("Letter"));
    EXPECT_EQ(*Resources::LoadText("Letter"), "{\"a\":1}");
    EXPECT_FALSE(Resources::LoadText("Lone"));
    EXPECT_FALSE(Resources::LoadSound("Letter"));
    EXPECT_FALSE(Resources::LoadFont("Letter"));
}

TEST_F(ResourcesTest, WhatIsMissingGivesNoneSilentlyAndWithoutAskingTheDisk) {
    Log::Clear();
    Draw("Late");
    // Late came after the start, letter differs in case, Letter.png carries its extension and Walk
    // is a folder.
    for (const char* path : {"Late", "letter", "Letter.png", "Walk", ""})
        EXPECT_FALSE(Resources::LoadSprite(path)) << path;
    EXPECT_TRUE(Log::Entries().empty());
    EXPECT_EQ(Resources::ReadPicture(_root + "/Late.png")->Width(), 8);  // reads the file itself
    EXPECT_FALSE(Resources::ReadPicture(_root + "/Broken.png"));
    EXPECT_FALSE(Resources::LoadSprite("Broken"));
    EXPECT_FALSE(Resources::LoadSprite("Broken"));
    EXPECT_EQ(Log::Entries().size(), 1u);  // a broken file is logged once
}

TEST_F(ResourcesTest, LongestPrefixDecidesOnDensityAndPivot) {
    const SpritePtr plain = Resources::LoadSprite("Lone"), walk = Resources::LoadSprite("Walk/b_02"),
                    deep = Resources::LoadSprite("Walk/Deep/a");
    // No prefix matches "Lone", so it shows the defaults.
    EXPECT_EQ(plain->PixelsPerUnit(), 32.0f);
    EXPECT_EQ(plain->Pivot(), Vector2(0.5f, 0.5f));
    EXPECT_EQ(walk->PixelsPerUnit(), 64.0f);
    EXPECT_EQ(walk->Pivot(), Vector2(0.5f, 0.0f));
    EXPECT_EQ(walk->GetBorder().top, 4.0f);
    // 8 by 4 pixels at the density of 4 from the longer prefix; the 64 of "Walk/" would give 0.125
    // by 0.0625.
    EXPECT_EQ(deep->Size(), Vector2(2.0f, 1.0f));
    EXPECT_EQ(deep->GetTexture()->GetFilter(), Texture::Filter::Point);
}

TEST_F(ResourcesTest, FoldersAreSortedByNameAndPreloadingChangesNothing) {
    for (const bool preload : {false, true}) {
        if (preload) {
            // Without a fresh start the second pass would only find what the first one has loaded.
            Resources::Reset();
            Resources::Start(_root);
            Resources::Preload("Walk");
            EXPECT_TRUE(Resources::LoadSprite("Walk/b_10"));  // doesn't wait for the others
        }
        std::string names;
        // A sprite that is missing shows up as a question mark in the comparison.
        for (const auto& [name, sprite] : Resources::LoadAllSprites("Walk/")) names += name + (sprite ? " " : "? ");
        // Upper case sorts before lower case, and "a" from the subfolder takes its place by its
        // bare name.
        EXPECT_EQ(names, "B_01 a b_02 b_10 ");
    }
    EXPECT_TRUE(Resources::LoadAllSprites("Nowhere").empty());
}

// Asked for while other threads decode: run it with the thread sanitizer after a change to the loading.
TEST_F(ResourcesTest, SoundsAreWholeWheneverTheyAreAskedFor) {
    for (int i = 0; i < 20; ++i) TestSounds::Write(fmt::format("{}/Sounds/{}.wav", _root, i), 0.5f);
    // The start in SetUp came before these files were written.
    Resources::Reset();
    Resources::Start(_root);
    Resources::Preload("Sounds");
    // Runs from 19 down to 0, against the order of writing, to ask for clips that may still be
    // waiting their turn.
    for (int i = 20; i-- > 0;) {
        const AudioClipPtr clip = Resources::LoadSound(fmt::format("Sounds/{}", i));
        ASSERT_TRUE(clip) << i;
        EXPECT_FLOAT_EQ(clip->Length(), 0.5f);
    }
}
