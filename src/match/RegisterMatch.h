#pragma once

/// Makes the match scenes' components known to their data.
void RegisterMatch();
