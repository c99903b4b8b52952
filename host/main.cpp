// The program that players start: an interpreter that runs the application module as its main module.
#include <dlfcn.h>
#include <pybind11/embed.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace py = pybind11;
namespace fs = std::filesystem;

namespace {

// The package lies beside the program, or in the folder that holds it.
fs::path folder_of_package() {
    const fs::path here = fs::read_symlink("/proc/self/exe").parent_path();
    for (const fs::path& folder : {here, here.parent_path()}) {
        if (fs::exists(folder / "OrvikCode" / "__init__.py")) return folder;
    }
    throw std::runtime_error("The folder OrvikCode is missing beside the program.");
}

void start_interpreter() {
    PyConfig config;
    PyConfig_InitPythonConfig(&config);
    config.parse_argv = 0;
    // Names the installation that the modules were built for, whatever else is on the search path.
    PyStatus status = PyConfig_SetBytesString(&config, &config.program_name, PYTHON_PROGRAM);
    if (!PyStatus_Exception(status)) status = Py_InitializeFromConfig(&config);
    PyConfig_Clear(&config);
    if (PyStatus_Exception(status)) throw std::runtime_error("The Python interpreter does not start.");
    // Ctrl-C is left to the window, which then closes; Python would raise an error somewhere.
    if (std::signal(SIGINT, SIG_DFL) == SIG_IGN) std::signal(SIGINT, SIG_IGN);
}

// The module looks at this flag while it is imported, so the library is loaded before that.
void mark_as_main(const fs::path& package) {
    const auto suffix =
        py::module_::import("sysconfig").attr("get_config_var")("EXT_SUFFIX").cast<std::string>();
    const fs::path library = package / ("tessaly" + suffix);
    void* module = dlopen(library.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!module) throw std::runtime_error(dlerror());
    auto* flag = static_cast<int*>(dlsym(module, "tessaly_is_main"));
    if (!flag) throw std::runtime_error(dlerror());
    *flag = 1;
}

void run() {
    const fs::path folder = folder_of_package();
    py::module_::import("sys").attr("path").attr("insert")(0, folder.string());
    mark_as_main(folder / "OrvikCode");
    py::module_::import("OrvikCode.tessaly");
}

// On the console itself: Kivy turns Python's sys.stderr into its log.
void tell(const py::error_already_set& error) {
    using namespace pybind11::literals;
    py::module_::import("traceback")
        .attr("print_exception")(error.value(), "file"_a = py::module_::import("sys").attr("__stderr__"));
}

}  // namespace

int main() {
    setenv("KIVY_NO_ARGS", "1", 1);
    try {
        start_interpreter();
        run();
    } catch (const py::error_already_set& error) {
        tell(error);
        return EXIT_FAILURE;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Tessaly could not start.\n%s\n", error.what());
        return EXIT_FAILURE;
    }
    return Py_FinalizeEx() == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
