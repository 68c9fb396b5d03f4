export type ListOrder = 'asc' | 'desc'

export const turned = (order: ListOrder): ListOrder => (order === 'asc' ? 'desc' : 'asc')
