/**
 * Title, text and logo for the links that users share from a page, and the user who shares them. Field names are the
 * server's.
 */
export interface ShareSettings {
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  /** The user who shares. The shared link contains this id, so that its visitors become the user's fans. */
  userId?: number | string
  /** Only for chat lessons: the user who shares, if `userId` is 0. */
  callerId?: number | string
}
