/** The server stores the id in four bytes, as a signed number. */
const MAX_PROMOTER_ID = 2 ** 31 - 1

/** Parses the id of the user whose link led here. Returns 0 if there is no id, or if the server would reject it. */
export function parsePromoterId(value: string | undefined): number {
  const id = Number(value)
  const isValid = Number.isInteger(id) && id >= 0 && id <= MAX_PROMOTER_ID
  return isValid ? id : 0
}
