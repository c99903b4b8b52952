#include "OrvikCode/diskkeep/diskkeep.h"
#include "kit/kivy.h"
#include "kit/log.h"

namespace diskkeep {
namespace {

// The logger that all others hand their records to.
py::object top_logger() {
    py::object logger = kit::from("logging", "getLogger")("tessaly");
    while (!logger.attr("parent").is_none()) logger = logger.attr("parent");
    return logger;
}

}  // namespace

void log_to(const std::string& path) {
    static auto* handler = new py::object(py::none());
    kit::guarded("Opening the log file", [&] {
        const py::module_ logging = py::module_::import("logging");
        const py::object info = logging.attr("INFO");

        const py::object root = top_logger();
        // Some versions of Kivy put a logger of their own, which drops most records, in the root's place.
        logging.attr("root") = root;

        py::object file =
            logging.attr("FileHandler")(path, "encoding"_a = "utf-8", "errors"_a = "backslashreplace");
        file.attr("setLevel")(info);
        file.attr("setFormatter")(logging.attr("Formatter")("%(asctime)s %(levelname)s %(message)s"));
        // On a full disk the standard library complains on stderr, which Kivy turns into log entries again.
        file.attr("handleError") = py::cpp_function([](const py::object&) {});
        if (!handler->is_none()) {
            root.attr("removeHandler")(*handler);
            handler->attr("close")();
        }
        root.attr("addHandler")(file);
        *handler = std::move(file);
        if (root.attr("level").cast<int>() > info.cast<int>()) root.attr("setLevel")(info);
    });
}

}  // namespace diskkeep
