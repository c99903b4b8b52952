// The records of the signed-in user's account, and those of this device that it has yet to hear of.
//
// Another device may play on for the same user: what this one has takes the place of the account's records
// only where it has grown from them.
#pragma once

#include "OrvikCode/tessaly/state/records.h"

namespace tessaly {

// Until the user's own records were read, what this device has must not take the place of what the account
// has.
bool is_account_read();

// Set once another device may have taken the session over: the presence channel was lost, or the account is
// not as this device left it.
inline bool is_session_in_doubt = false;

// Takes the records from the signed-in user's profile, unless this device's have grown from them; an empty
// profile changes nothing.
void update_local_records(pybind11::object profile_data);

// A round was added: keeps the records on this device, for the user's next sign-in, should they not be sent.
void keep_for_account();

// Sends the records to the user's account. What doesn't get there is sent as soon as the server is reached
// again.
void upload_records();

// The user has signed in and the account was read: sends what an earlier sign-in could not.
void send_kept_records();

// Somebody signs in or out: none of them is the next one's.
void forget_account();

}  // namespace tessaly
