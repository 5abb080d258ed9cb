#pragma once

/// Makes the skills and their tuning fields known by name. Called once at start-up.
void RegisterSkills();
// Parts of it:
void RegisterPictures();  // what only shows
void RegisterHeroSkills();
void RegisterMonsterSkills();
