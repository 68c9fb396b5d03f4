/** Buyers of a book can check with a code whether it is genuine. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'

/** Whether a code had been used before this check. Only the first check with a code proves that the book is genuine. */
export const VERIFICATION = { GENUINE: 0, ALREADY_USED: 1 } as const

/** The result of a check. */
export interface AntiFakeResult {
  bookId?: number
  /** The server may leave out `GENUINE`. */
  verification?: CodeOf<typeof VERIFICATION>
  bookName?: string
  teacherName?: string
  imgUrl?: string
  /** A gift for buyers of a genuine book. */
  authenticWelfare?: string
  /** The date of the certificate that the page shows, in ms. */
  certificateTime?: number
  /** When the code was first checked, in ms. The page shows it if the code was used before. */
  verifyTime?: number
  /** The QR code of the customer service. */
  qrCodeUrl?: string
  pressName?: string
  edition?: string
  impression?: string
  price?: number | string
}
