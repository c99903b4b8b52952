// The application's own widgets.
#include "OrvikCode/widgetry/family.h"
#include "OrvikCode/widgetry/signs.h"

// Fills the Python module: Plate and SignLayer are registered before any widget can store one, and
// add_buttons must run before add_layouts.
PYBIND11_MODULE(widgetry, m) {
    using namespace widgetry;
    py::class_<Plate>(m, "_Plate", py::module_local());
    py::class_<SignLayer>(m, "_SignLayer", py::module_local());
    add_new_places(m);
    add_press(m);
    add_pictures(m);
    add_labels(m);
    add_buttons(m);
    add_layouts(m);
    add_inputs(m);
    add_choosers(m);
    add_switches(m);
    add_avatars(m);
}
