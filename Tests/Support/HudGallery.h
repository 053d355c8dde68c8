// The battle's interface over a quiet piece of cave, with the longest texts that the books hold.
#pragma once

void BuildHudGallery();
