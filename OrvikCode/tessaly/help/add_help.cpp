/*
 * Registers the help features with Python: the class of the video cards and the functions that
 * open the help and advertisement dialogs.
 */
#include "OrvikCode/tessaly/help/ad_offer.h"
#include "OrvikCode/tessaly/help/help_dialog.h"
#include "OrvikCode/tessaly/help/video_card.h"
#include "OrvikCode/tessaly/rooms.h"

namespace tessaly {

using namespace pybind11::literals;

void add_help(py::module_& module) {
    module.attr("VideoCard") = VideoCard();
    module.def("open_help_popup", &open_help_popup, "instance"_a);
    module.def("open_ad_popup", &open_ad_popup, "instance"_a);
}

}  // namespace tessaly
