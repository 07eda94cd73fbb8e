const ADDRESS = /\b(?:https?|ftp|file):\/\/[-A-Z0-9+&@#/%?=~_|!:,.;]*[-A-Z0-9+&@#/%=~_|]/gi;

/** The text with every web address made a link that opens in a new window. */
export function replaceURLWithHTMLLinks(text: string): string {
  return text.replace(ADDRESS, (address) => `<a href="${address}" target="_blank">${address}</a>`);
}
