/** The sign before a number of credits. Type 0 means that they were spent. */
export const getCreditSign = (type: number | string | undefined) => (String(type) === '0' ? '-' : '+')
