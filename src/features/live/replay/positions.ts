/** How precisely the positions of a replay are compared. The diagnostics calculate in milliseconds. */

/** A seek may end this far from the requested position, because players prefer to start at a key frame. */
const SEEK_TOLERANCE_SECONDS = 1.5
export const SEEK_TOLERANCE_MS = SEEK_TOLERANCE_SECONDS * 1000

/**
 * A player that jumps to the start from an earlier position than this needs no repair: the user hardly loses anything.
 */
const MIN_RESET_POSITION_SECONDS = 5
export const MIN_RESET_POSITION_MS = MIN_RESET_POSITION_SECONDS * 1000

export const isNear = (position: number, otherPosition: number) =>
  Math.abs(position - otherPosition) <= SEEK_TOLERANCE_SECONDS

/** Whether a player has left a later position and is at the start again. */
export const isJumpToStart = (oldPosition: number, newPosition: number) =>
  oldPosition >= MIN_RESET_POSITION_SECONDS && newPosition <= SEEK_TOLERANCE_SECONDS

/** Whether a position is near the target of a seek or behind it. */
export const hasReached = (position: number, target: number) => position >= target - SEEK_TOLERANCE_SECONDS
