#include "OrvikCode/tessaly/rooms.h"

PYBIND11_MODULE(tessaly, module) { tessaly::add_globals(module); }
