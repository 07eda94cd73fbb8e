/*
 * Hands the page's own address to `showPdf`, which does the rest.
 */
import "../src/host/connect";
import "../src/core/styles/app.css";
import "../src/shell/header.css";
import { showPdf } from "../src/screens/books/pdf-viewer";

showPdf(window.location.href);
