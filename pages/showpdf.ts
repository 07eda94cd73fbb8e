/*
 * Starts a `DocViewer` on the page's own address.
 */
import "../src/host/connect";
import "../src/core/styles/app.css";
import { DocViewer } from "../src/screens/books/doc-viewer";

new DocViewer(window.location.href).init();
