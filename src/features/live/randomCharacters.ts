/**
 * Returns up to `count` random characters from 0-9 and a-z. Append them to ids, so that two ids from the same
 * millisecond differ. Don't use them for secrets, because they can be predicted.
 */
export const randomCharacters = (count: number) =>
  Math.random()
    .toString(36)
    .slice(2, 2 + count) || '0'
