import "../src/host/connect";
import "../src/core/styles/app.css";
import "../src/shell/header.css";
import { showPdf } from "../src/books/pdfviewer";
import { getUrlVars } from "../src/core/address";

const value = (key: string) => getUrlVars(window.location.href, key) ?? "";

showPdf({ address: value("serverurl"), title: value("doctitle"), page: Number(value("page")) || 1 });
