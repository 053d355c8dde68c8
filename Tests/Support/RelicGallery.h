// How lists, bars and details show relics, with the longest words of the books: nothing may be cut off or overlap.
// Tools/look "scene Relics" takes its picture.
#pragma once

void BuildRelicGallery();
