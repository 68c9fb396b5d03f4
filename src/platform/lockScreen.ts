/** Shows on the lock screen what the web view is playing, and handles the buttons there and on a headset. */

const BUTTONS = ['play', 'pause', 'nexttrack', 'previoustrack', 'seekto'] as const

export interface LockScreen {
  title: string
  artist?: string
  cover?: string
  /** Buttons without a handler do nothing. */
  buttons: Partial<Record<(typeof BUTTONS)[number], MediaSessionActionHandler>>
}

let current: LockScreen | null = null

/**
 * Replaces what is on the lock screen; `null` clears it. Returns a function that clears it, unless something else has
 * replaced it meanwhile.
 */
export function showOnLockScreen(next: LockScreen | null): () => void {
  current = next
  const hide = () => {
    if (current === next) showOnLockScreen(null)
  }
  if (!('mediaSession' in navigator)) return hide

  const { title, artist, cover, buttons = {} } = next ?? {}
  const artwork = cover ? [{ src: cover }] : []
  navigator.mediaSession.metadata = next && new MediaMetadata({ title, artist, artwork })
  for (const button of BUTTONS)
    try {
      navigator.mediaSession.setActionHandler(button, buttons[button] ?? null)
    } catch {
      // This browser doesn't know the button.
    }
  return hide
}
