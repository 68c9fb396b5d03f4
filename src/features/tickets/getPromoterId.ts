import type { Query } from '@/navigation'

/**
 * Returns the id of the assistant whose link has led the user here, or 0 if there is none. In that case, links may
 * contain the text "undefined" or "null" as the id.
 */
export const getPromoterId = ({ promoteId }: Query) => (Number(promoteId) > 0 ? promoteId : 0)
