/** How the video pager differs from page to page. */
export interface PagerFeatures {
  /** Whether videos have a card that opens other content, such as a course. */
  showsResourceCards: boolean
  /**
   * Whether the user needs a login and a phone number to like and share. Favorites and comments always require them.
   */
  requiresLoginToLikeAndShare: boolean
  /**
   * Whether a swipe clears the stored content source. It says how the user has found the first video, such as by a
   * search, and doesn't apply to the next one.
   */
  clearsContentSource: boolean
  /**
   * Whether the list consists of the user's favorites. When the user removes one, the server's list gets shorter, and
   * the pager must not skip a video because of that.
   */
  listsFavorites: boolean
  /**
   * Where the app learns whether a moderator has blacklisted the user, who then can't comment: by a request of its own,
   * or from the response with the comments.
   */
  blacklistSource: 'request' | 'commentList'
}

/** The platform requires these differences. */
export const PAGER_FEATURES = {
  videoTab: {
    showsResourceCards: true,
    requiresLoginToLikeAndShare: true,
    clearsContentSource: true,
    listsFavorites: false,
    blacklistSource: 'request',
  },
  /** The highlights of a past class. */
  highlights: {
    showsResourceCards: false,
    requiresLoginToLikeAndShare: false,
    clearsContentSource: true,
    listsFavorites: false,
    blacklistSource: 'commentList',
  },
  favorites: {
    showsResourceCards: true,
    requiresLoginToLikeAndShare: false,
    clearsContentSource: false,
    listsFavorites: true,
    blacklistSource: 'request',
  },
} satisfies Record<string, PagerFeatures>
