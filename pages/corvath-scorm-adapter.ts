/*
 * Starts the frame page on the first iframe, if there is one.
 */
import "../src/screens/scorm/frame-page.css";
import { startFramePage } from "../src/screens/scorm/frame-page";

const frame = document.querySelector("iframe");
if (frame) startFramePage(frame, window.location.href);
