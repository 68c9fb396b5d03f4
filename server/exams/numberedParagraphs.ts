/** Returns the lines as HTML, each with its number. */
export const toNumberedParagraphs = (lines: string[]) =>
  lines.map((line, index) => `<p>${index + 1}. ${line}</p>`).join('')
