/**
 * Prints the documents: node portal/school/make-media/print.js [name …], all of them without a name.
 * The pages have half the size of A4, for phones.
 */
import { mkdirSync, readFileSync } from "node:fs";
import { chromium } from "@playwright/test";
import { colour } from "./draw.js";
import { readings } from "./readings.js";
import { worksheets } from "./worksheets.js";

const files = new URL("../files/", import.meta.url).pathname;
/**
 * The path counts from the folder the command is started in, so that must be the one that holds
 * node_modules.
 */
const font = readFileSync("node_modules/@fontsource-variable/nunito/files/nunito-latin-wght-normal.woff2", "base64");

/**
 * A section is 1 mm lower than the A5 page, which leaves room for rounding. Whatever doesn't fit
 * is cut off without a message, so check the print after adding text. The negative margins of the
 * header undo the padding, so its band reaches the edges.
 */
const style = `
@font-face { font-family: Nunito; font-weight: 200 1000; src: url(data:font/woff2;base64,${font}) }
@page { size: A5; margin: 0 }
body { margin: 0; font: 17px/1.4 Nunito; color: ${colour.ink} }
section { box-sizing: border-box; height: 209mm; padding: 11mm 12mm; overflow: hidden; break-after: page; position: relative }
header { margin: -11mm -12mm 6mm; padding: 8mm 12mm 5mm; background: ${colour.brand}; color: white }
h1 { margin: 0; font-size: 25px; line-height: 1.15 } header p { margin: 2px 0 0; opacity: .85 }
h2 { margin: 4mm 0 1mm; font-size: 20px; color: ${colour.brand} } p, ol, ul { margin: 0 0 2mm } li { margin-bottom: 1mm }
table { border-collapse: collapse; width: 100% } td, th { border: 1px solid #cfc5e6; padding: 1.6mm 2mm; text-align: left; height: 7mm }
th { background: #efeafb } svg { display: block; width: 100% }
footer { position: absolute; bottom: 6mm; left: 12mm; right: 12mm; font-size: 11px; color: #655d7b }
main { font-size: 20px } main p, main ol, main ul { margin-bottom: 3.5mm } main svg { max-height: 88mm; margin: 5mm 0 }
.word { display: flex; gap: 5mm; align-items: center } .word p { flex: 1 } .word svg { width: 32mm }
.flip { transform: rotate(180deg); text-align: center }`;

mkdirSync(`${files}documents`, { recursive: true });
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium" });
const page = await browser.newPage();
/**
 * The names share one space: a reading would replace a worksheet of the same name.
 */
const documents = { ...worksheets, ...readings };
const names = process.argv.slice(2);
for (const name of names.length ? names : Object.keys(documents)) {
  // Each entry of a document becomes one page. An unknown name has no entries to go through and
  // throws here.
  const sections = documents[name].map((content) => `<section>${content}</section>`).join("");
  await page.setContent(`<html lang="en"><title>${name}</title><style>${style}</style>${sections}`);
  // Without this wait the pages could be printed before Nunito is ready.
  await page.evaluate(() => document.fonts.ready);
  // The first option takes the A5 size from the style; the second keeps the coloured backgrounds,
  // which printing drops otherwise.
  await page.pdf({ path: `${files}documents/${name}.pdf`, preferCSSPageSize: true, printBackground: true });
}
await browser.close();
