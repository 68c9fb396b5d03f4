// The verification of books

export interface AntiFakeResult {
  bookId?: number
  /** Not 0 if the book was already verified with this code. */
  verification?: number
  bookName?: string
  teacherName?: string
  imgUrl?: string
  /** A gift for buyers of a genuine book. */
  authenticWelfare?: string
  certificateTime?: number
  verifyTime?: number
  /** The QR code of the customer service. */
  qrCodeUrl?: string
  pressName?: string
  edition?: string
  impression?: string
  price?: number | string
}
