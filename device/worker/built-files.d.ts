declare module "built-files" {
  /** Addresses of the app's and the phone's pages, scripts, styles and pictures, such as "/pages/index.html". */
  export const files: string[];
  /** Those of them that the packages' origin shows too, with their text. */
  export const packageFiles: Record<string, string>;
}
