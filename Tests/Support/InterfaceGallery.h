// All that the interface is made of on one screen, at the size at which it is used: panels, buttons, bars, icons and
// texts. Tools/look "scene Gallery" takes its picture.
#pragma once

void BuildInterfaceGallery();
