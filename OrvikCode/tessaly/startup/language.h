#pragma once

namespace tessaly {

// Loads the texts anew when the profile of the signed-in user has changed the language since.
void follow_language();

}  // namespace tessaly
