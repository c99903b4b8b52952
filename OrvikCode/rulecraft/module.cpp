#include "OrvikCode/rulecraft/face.h"

PYBIND11_MODULE(rulecraft, module) {
    namespace face = rulecraft::face;
    namespace py = pybind11;
    module.doc() = "The rules of the game and its computer player.";
    // A value that is wrong, and a rank that is not found.
    py::register_exception<rulecraft::UnknownCard>(
        module, "UnknownCard", py::make_tuple(py::handle(PyExc_ValueError), py::handle(PyExc_LookupError)));
    face::add_rules(module);
    face::add_evaluator(module);
    face::add_bot(module);
    face::add_selfplay(module);
}
