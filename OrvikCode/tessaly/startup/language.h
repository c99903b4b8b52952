#pragma once

namespace tessaly {

// Loads the texts anew when the language has changed since.
void follow_language();

// Tells the signed-in user's account which language is in use.
void upload_language();

}  // namespace tessaly
