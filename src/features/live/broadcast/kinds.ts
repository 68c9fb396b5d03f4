/** Three pages show a broadcast: one for viewers, and two on which the staff try it out before. This is how they differ. */
export interface BroadcastKind {
  /** Also shows broadcasts that aren't published yet. Its viewers aren't counted, and need no phone number. */
  isPreview?: boolean
  /** The stream only plays after a tap. */
  needsTap?: boolean
  /** Tries again after an error of the stream, and tells the user about it. */
  handlesErrors?: boolean
  /** Reloads the broadcast whenever the user returns to the page, also while the stream is playing. */
  alwaysReloads?: boolean
  /** Pauses the lesson that the audio player is playing. */
  pausesAudioPlayer?: boolean
}

/** The page for viewers. */
export const WX_LIVE: BroadcastKind = { pausesAudioPlayer: true }

// The pages for the staff.
export const PRE_LIVE: BroadcastKind = { isPreview: true, needsTap: true, handlesErrors: true, pausesAudioPlayer: true }
export const PRE_WX_LIVE: BroadcastKind = { isPreview: true, alwaysReloads: true }
