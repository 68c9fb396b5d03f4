/** Stops what is playing and forgets it, for a login that begins or ends. */
export function resetPlayer() {}
