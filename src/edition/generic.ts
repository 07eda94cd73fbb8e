import type { edition } from "./edition";
import type { HomeMenuEntry, HomeTile } from "./home";
import type { switches } from "./switches";

// The generic edition shows what the platform offers besides. These values are laid over those of the shipped one.

export const GENERIC_SWITCHES: Partial<typeof switches> = {
  // The app
  // Groups and subscriptions
  // Skills, sub-skills, modules
  // Videos and packages
  // Quizzes and games
  // The forum
};

export const GENERIC_VALUES: Partial<typeof edition> = {};

/** After the tiles of the shipped edition. */
export const GENERIC_TILES: HomeTile[] = [];

/** After the rows of the shipped edition's menu. */
export const GENERIC_MENU: HomeMenuEntry[] = [];
