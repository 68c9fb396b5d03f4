/** Shows on the lock screen what the web view is playing, and handles the buttons there and on a headset. */

const BUTTONS = ['play', 'pause', 'nexttrack', 'previoustrack', 'seekto'] as const

export interface LockScreen {
  title: string
  artist?: string
  cover?: string
  /** Buttons without a handler do nothing. */
  buttons: Partial<Record<(typeof BUTTONS)[number], MediaSessionActionHandler>>
}

let current: LockScreen | undefined

/**
 * Replaces what is on the lock screen. Returns a function that clears it, unless something else has replaced it
 * meanwhile.
 */
export function showOnLockScreen(content: LockScreen): () => void {
  current = content
  if ('mediaSession' in navigator) {
    const { title, artist, cover, buttons } = content
    const artwork = cover ? [{ src: cover }] : []
    navigator.mediaSession.metadata = new MediaMetadata({ title, artist, artwork })
    setButtons(buttons)
  }
  return () => {
    if (current === content) clearLockScreen()
  }
}

export function clearLockScreen() {
  current = undefined
  if (!('mediaSession' in navigator)) return
  navigator.mediaSession.metadata = null
  setButtons({})
}

function setButtons(handlers: LockScreen['buttons']) {
  for (const button of BUTTONS) {
    try {
      navigator.mediaSession.setActionHandler(button, handlers[button] ?? null)
    } catch {
      // This browser doesn't know the button.
    }
  }
}
