const LONGEST = 50

/** Newest first, each text once, the oldest dropped. */
export const remember = (history: string[], text: string) =>
  text ? [text, ...history.filter((one) => one !== text)].slice(0, LONGEST) : history
