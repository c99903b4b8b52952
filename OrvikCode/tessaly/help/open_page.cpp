#include "OrvikCode/tessaly/help/open_page.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "kit/ui_thread.h"

namespace tessaly {

std::function<void()> closer(const py::object& popup) {
    return [reference = py::weakref(popup)] {
        const py::object popup = reference();
        if (!popup.is_none()) popup.attr("dismiss")();
    };
}

void open_page_soon(const std::string& url) {
    kit::post(
        "open_page", [url] { open_urls(url); }, 0.1);
}

}  // namespace tessaly
