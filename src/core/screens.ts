/** Screen name to what loads its class. The registries fill it. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the registries
export interface Screens {}

export type ScreenName = keyof Screens;

/** The screen that a name stands for. */
export type ScreenOf<N extends ScreenName> = N extends keyof Screens
  ? Screens[N] extends () => Promise<new () => infer V>
    ? V
    : never
  : never;

/** What a screen is opened with. */
export type ParamsOf<N extends ScreenName> = N extends keyof Screens
  ? ScreenOf<N> extends { render(params: infer P): void }
    ? P
    : never
  : unknown;

/** A screen with what it is opened with, for tables of where a tap or Back leads. */
export type Destination = {
  [N in ScreenName]: { view: N } & (undefined extends ParamsOf<N> ? { params?: ParamsOf<N> } : { params: ParamsOf<N> });
}[ScreenName];

/** The arguments after a screen's name: its parameter may be left out only where it admits `undefined`. */
export type Opening<N extends ScreenName> =
  undefined extends ParamsOf<N> ? [params?: ParamsOf<N>] : [params: ParamsOf<N>];
