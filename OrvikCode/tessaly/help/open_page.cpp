/*
 * Posts a call that, 0.1 seconds later, asks the supplier for the address and opens it.
 */
#include "OrvikCode/tessaly/help/open_page.h"

#include "OrvikCode/tessaly/common/dialogs.h"
#include "kit/ui_thread.h"

namespace tessaly {

void open_page_soon(std::function<std::string()> address) {
    kit::post(
        "open_page", [address = std::move(address)] { open_urls(address()); }, 0.1);
}

}  // namespace tessaly
