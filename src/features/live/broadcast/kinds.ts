/** Three pages show a broadcast: one for viewers, and two on which the staff can test it. This is how they differ. */
export interface BroadcastKind {
  /**
   * If true, the page also shows broadcasts that aren't published yet. Viewers aren't counted, and need no phone
   * number.
   */
  isPreview?: boolean
  /** If true, the stream only plays after a tap. */
  needsTap?: boolean
  /** If true, the stream is loaded again after an error, and the user is told that it was interrupted. */
  retriesAfterError?: boolean
  /** If true, the broadcast is reloaded whenever the user returns to the page, even while the stream is playing. */
  alwaysReloads?: boolean
  /** If true, the lesson in the app's audio player pauses whenever the page is shown. */
  pausesAudioPlayer?: boolean
}

/** The page for viewers. */
export const WX_LIVE: BroadcastKind = { pausesAudioPlayer: true }

// The pages for the staff.
export const PRE_LIVE: BroadcastKind = {
  isPreview: true,
  needsTap: true,
  retriesAfterError: true,
  pausesAudioPlayer: true,
}
export const PRE_WX_LIVE: BroadcastKind = { isPreview: true, alwaysReloads: true }
