#pragma once

/// Makes the skills and their tuning fields known by name. Called once at start-up.
void RegisterSkills();
void RegisterPictures();  // what only shows; part of it
