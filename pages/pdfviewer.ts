import "../src/host/connect";
import "../src/core/styles/app.css";
import "../src/shell/header.css";
import { getUrlVars } from "../src/core/address";
import { showPdf } from "../src/screens/books/pdf-viewer";

const value = (key: string) => getUrlVars(window.location.href, key) ?? "";

showPdf({ address: value("serverurl"), title: value("doctitle"), page: Number(value("page")) || 1 });
