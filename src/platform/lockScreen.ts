/** What a browser shows of a sound on the lock screen, and what the buttons there and on a headset do. */
export interface LockScreen {
  title: string
  artist?: string
  cover?: string
  /** One that is left out does nothing. */
  buttons: Partial<Record<(typeof BUTTONS)[number], MediaSessionActionHandler>>
}

const BUTTONS = ['play', 'pause', 'nexttrack', 'previoustrack', 'seekto'] as const

let latest: LockScreen | null = null

/** It belongs to the sound that started last; `null` clears it. Answers how to take just this one away. */
export function showOnLockScreen(shown: LockScreen | null): () => void {
  latest = shown
  const hide = () => {
    if (latest === shown) showOnLockScreen(null)
  }
  if (!('mediaSession' in navigator)) return hide
  const { title, artist, cover, buttons = {} } = shown ?? {}
  navigator.mediaSession.metadata =
    shown && new MediaMetadata({ title, artist, artwork: cover ? [{ src: cover }] : [] })
  for (const button of BUTTONS)
    try {
      navigator.mediaSession.setActionHandler(button, buttons[button] ?? null)
    } catch {
      /* not every browser knows every button */
    }
  return hide
}
