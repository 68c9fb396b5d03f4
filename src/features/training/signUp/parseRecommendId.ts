/** The server stores the id of the referrer in four bytes. */
const MAX_RECOMMEND_ID = 2 ** 31 - 1

/** Parses the id of the user whose link led here. Returns 0 if there is no id, or if the server would reject it. */
export function parseRecommendId(value: string | undefined): number {
  const id = Number(value)
  const isValid = Number.isInteger(id) && id >= 0 && id <= MAX_RECOMMEND_ID
  return isValid ? id : 0
}
