// What a player does with the account from the dashboard. UI thread only.
#pragma once

#include "OrvikCode/tessaly/dashboard/dashboard.h"

namespace tessaly {

// Lets the user pick a picture, which `avatar_img` and the table show at once.
void upload_avatar(const DashboardContext& dashboard, const py::object& avatar_img);

// Asks for a reason and a confirmation.
void delete_account(const DashboardContext& dashboard);

// The best players, or those ranked near the user, over the table.
void open_leaderboard_panel(const DashboardContext& dashboard, bool is_around_me);

void send_feedback(const DashboardContext& dashboard);

// An account without a password, made with Google or Apple, gets a link by e-mail to set one.
void change_password(const DashboardContext& dashboard);

}  // namespace tessaly
