/** How the three pages that show a broadcast differ. */
export interface BroadcastKind {
  /** Shows broadcasts before they are published. Its viewers aren't counted, and need no phone number. */
  isPreview?: boolean
  /** Plays only after a tap. */
  needsTap?: boolean
  /** Tries again after an error of the stream, and tells the user about it. */
  handlesErrors?: boolean
  /** Reloads the broadcast whenever the user returns to the page, also while the stream is playing. */
  alwaysReloads?: boolean
  pausesAudioPlayer?: boolean
}

/** The page for viewers. */
export const WX_LIVE: BroadcastKind = { pausesAudioPlayer: true }
export const PRE_LIVE: BroadcastKind = { isPreview: true, needsTap: true, handlesErrors: true, pausesAudioPlayer: true }
export const PRE_WX_LIVE: BroadcastKind = { isPreview: true, alwaysReloads: true }
