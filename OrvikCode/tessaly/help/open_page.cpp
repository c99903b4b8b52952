#include "OrvikCode/tessaly/help/open_page.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "kit/ui_thread.h"

namespace tessaly {

void open_page_soon(const std::string& url) {
    kit::post(
        "open_page", [url] { open_urls(url); }, 0.1);
}

}  // namespace tessaly
