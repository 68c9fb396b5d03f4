/** How far the staff have got with the WeChat code of a business card. */
export const CODE_REVIEW = { NONE: 0, PENDING: 1, APPROVED: 2, REJECTED: 3 } as const
