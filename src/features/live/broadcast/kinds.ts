/** The three pages that play an older broadcast: the one that links lead to, and two for a look before it is published. */
export interface BroadcastKind {
  /** Sees unpublished broadcasts. Its viewers aren't counted, need no phone number and can't share. */
  preview?: boolean
  /** Waits for a tap before it plays, and says when the stream breaks. */
  cautious?: boolean
  /** Asks again on every show, also while it plays. */
  alwaysReloads?: boolean
  pausesSound?: boolean
}

export const WX_LIVE: BroadcastKind = { pausesSound: true }
export const PRE_LIVE: BroadcastKind = { preview: true, cautious: true, pausesSound: true }
export const PRE_WX_LIVE: BroadcastKind = { preview: true, alwaysReloads: true }
