/** The server stores the id of the referrer in four bytes. */
const MAX_RECOMMEND_ID = 2 ** 31 - 1

/** Parses the id of the user who has referred this one. Returns 0 for none, and for an id that the server would reject. */
export function parseRecommendId(value: string | undefined): number {
  const id = Number(value)
  const isValid = Number.isInteger(id) && id >= 0 && id <= MAX_RECOMMEND_ID
  return isValid ? id : 0
}
