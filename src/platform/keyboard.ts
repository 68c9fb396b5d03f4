import { bridge } from './bridge'

declare module './bridge' {
  interface BridgeEvents {
    /** The keyboard's height in px; 0 when it is gone. */
    keyboard: number
  }
}

/** Less than this is a browser's own bar that comes and goes. */
const LOWEST = 120

/** Tells the keyboard's height in px whenever it changes, 0 when it closes; answers how to stop listening. */
export function onKeyboardHeight(heard: (height: number) => void): () => void {
  if (bridge()) return bridge()!.on('keyboard', heard)
  const view = window.visualViewport
  if (!view) return () => {}
  // Zooming in shrinks the view as well.
  const size = () => [view.width, view.height].map((length) => Math.round(length * view.scale))
  let last = 0
  let [width, full] = size()
  const measure = () => {
    const [wide, high] = size()
    // A turned phone is measured afresh.
    if (wide !== width) [width, full] = [wide, high]
    full = Math.max(full, high)
    const height = full - high > LOWEST ? full - high : 0
    if (height !== last) heard((last = height))
  }
  view.addEventListener('resize', measure)
  return () => view.removeEventListener('resize', measure)
}

/** Tells how many px of the window the keyboard hides: none where the system has shrunk the window for it. */
export function onKeyboardCover(heard: (height: number) => void): () => void {
  const view = window.visualViewport
  if (!view) return () => {}
  const measure = () => heard(Math.max(0, Math.round(innerHeight - view.height * view.scale)))
  view.addEventListener('resize', measure)
  return () => view.removeEventListener('resize', measure)
}
