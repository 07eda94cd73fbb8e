/** The player library without what our streams lack; it has no types of its own. */
declare module "hls.js/light" {
  export { default } from "hls.js";
}
