/** The states of the WeChat QR code on a user's business card, which the platform's staff review. */
export const CODE_REVIEW = { NONE: 0, PENDING: 1, APPROVED: 2, REJECTED: 3 } as const
