/** A source of the type 0 takes credits away. */
export const creditSign = (type: number | string | undefined) => (String(type) === '0' ? '-' : '+')
