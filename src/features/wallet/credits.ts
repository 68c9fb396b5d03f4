/** The `type` of credits that the user has spent. All other credits were earned. */
const SPENT_TYPE = '0'

/** Returns the sign before a number of credits. */
export const getCreditSign = (type: number | string | undefined) => (String(type) === SPENT_TYPE ? '-' : '+')
