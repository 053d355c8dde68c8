/*
 * Word classes of the books; the parser drops unrecognised texts instead of storing Unknown.
 */
#pragma once

enum class PartOfSpeech {
    Unknown = 0,
    Noun = 1,
    Verb = 2,
    Adj = 3,
    Adv = 4,
    Prep = 5,
    Conj = 6,
    Pron = 7,
    Num = 8,
    Art = 9,
    Int = 10,
};
