// The records of the signed-in user's account, and those of this device that it has yet to hear of.
//
// Another device may play on for the same user: what this one has takes the place of the account's records
// only where it has grown from them.
#pragma once

#include "OrvikCode/tessaly/state/records.h"

namespace tessaly {

// Set while a user is signed in whose own records could not be read: what this device has must not take the
// place of what the account has.
inline bool is_account_unread = false;

// Set once the presence channel was lost: until it is back, another device may have taken the session over.
inline bool is_session_in_doubt = false;

// Takes the records from the signed-in user's profile; an empty profile changes nothing.
void update_local_records(pybind11::object profile_data);

// Sends the records to the user's account. What doesn't get there is sent as soon as the server is reached
// again, also after the next start, but only while the same user is signed in.
void upload_records();

// At a start, with the stored sign-in: sends what the last one could not.
void send_kept_records(const pybind11::dict& profile);

// The user has signed out: none of them is the next one's.
void forget_unsent_records();

}  // namespace tessaly
