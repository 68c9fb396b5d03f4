/** Shows on the lock screen what the web view is playing, and handles the buttons there and on a headset. */

/** What the user can do there. The names are those of the browser's media session. */
const ACTIONS = ['play', 'pause', 'nexttrack', 'previoustrack', 'seekto'] as const

export interface LockScreenContent {
  title: string
  artist?: string
  cover?: string
  /** Buttons without a handler do nothing. */
  actionHandlers: Partial<Record<(typeof ACTIONS)[number], MediaSessionActionHandler>>
}

let shownContent: LockScreenContent | undefined

/**
 * Replaces what is on the lock screen. Returns a function that clears it, unless something else has replaced it
 * meanwhile.
 */
export function showOnLockScreen(content: LockScreenContent): () => void {
  updateLockScreen(content)
  return () => {
    if (shownContent === content) updateLockScreen(undefined)
  }
}

function updateLockScreen(content: LockScreenContent | undefined) {
  shownContent = content
  if (!('mediaSession' in navigator)) return
  navigator.mediaSession.metadata = content ? createMetadata(content) : null
  for (const action of ACTIONS) {
    try {
      navigator.mediaSession.setActionHandler(action, content?.actionHandlers[action] ?? null)
    } catch {
      // This browser doesn't know the action.
    }
  }
}

const createMetadata = ({ title, artist, cover }: LockScreenContent) =>
  new MediaMetadata({ title, artist, artwork: cover ? [{ src: cover }] : [] })
