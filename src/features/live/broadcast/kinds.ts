/** Three pages show a broadcast: one for viewers, and two on which the staff can test it. This is how they differ. */
export interface BroadcastKind {
  /** Also shows broadcasts that aren't published yet. Viewers aren't counted, and need no phone number. */
  isPreview?: boolean
  /** The stream only plays after a tap. */
  needsTap?: boolean
  /** Loads the stream again after an error, and tells the user that it was interrupted. */
  retriesAfterError?: boolean
  /** Reloads the broadcast whenever the user returns to the page, even while the stream is playing. */
  alwaysReloads?: boolean
  /** Pauses the lesson in the app's audio player whenever the page is shown. */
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
