import type { ViewConfig } from "../core/controller";

/** View name to its screen. The screen's module, templates and styles arrive with its first opening. */
export const VIEWCONFIG: ViewConfig = {};
