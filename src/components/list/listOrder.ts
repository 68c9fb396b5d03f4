/**
 * Names the two sort directions and flips one into the other.
 */
export type ListOrder = 'asc' | 'desc'

export const reverseOrder = (order: ListOrder): ListOrder => (order === 'asc' ? 'desc' : 'asc')
