import type { Query } from '@/navigation'

/** The id of the assistant whose link led here, or 0. Links without an assistant may contain the text "undefined" or "null". */
export const getPromoterId = ({ promoteId }: Query) => (Number(promoteId) > 0 ? promoteId : 0)
