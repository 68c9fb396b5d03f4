import { isPackagedApp, onPhoneEvent } from './bridge'

declare module './bridge' {
  interface BridgeEvents {
    /** The keyboard's height in px, 0 when it closes. */
    keyboard: number
  }
}

/** In px. Smaller changes come from the browser's own toolbars. */
const MIN_KEYBOARD_HEIGHT = 120

/**
 * Calls the listener with the keyboard's height in px, 0 when it closes. Returns a function that removes the listener.
 */
export function onKeyboardHeightChange(listener: (height: number) => void): () => void {
  if (isPackagedApp()) return onPhoneEvent('keyboard', listener)
  const viewport = window.visualViewport
  if (!viewport) return () => {}

  // Browsers don't tell the keyboard's height, but the keyboard shrinks the viewport. Zooming in shrinks
  // it, too, which `scale` makes up for.
  const measureWidth = () => Math.round(viewport.width * viewport.scale)
  const measureHeight = () => Math.round(viewport.height * viewport.scale)
  let fullWidth = measureWidth()
  let fullHeight = measureHeight()
  let lastKeyboardHeight = 0

  const update = () => {
    const width = measureWidth()
    const height = measureHeight()
    const isRotated = width !== fullWidth
    fullWidth = width
    fullHeight = isRotated ? height : Math.max(fullHeight, height)
    const hiddenHeight = fullHeight - height
    const keyboardHeight = hiddenHeight > MIN_KEYBOARD_HEIGHT ? hiddenHeight : 0
    if (keyboardHeight === lastKeyboardHeight) return
    lastKeyboardHeight = keyboardHeight
    listener(keyboardHeight)
  }
  viewport.addEventListener('resize', update)
  return () => viewport.removeEventListener('resize', update)
}

/**
 * Calls the listener with how many px of the window the keyboard covers. That is 0 if the system has made the window
 * smaller instead. Returns a function that removes the listener.
 */
export function onKeyboardOverlapChange(listener: (height: number) => void): () => void {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const update = () => listener(Math.max(0, Math.round(innerHeight - viewport.height * viewport.scale)))
  viewport.addEventListener('resize', update)
  return () => viewport.removeEventListener('resize', update)
}
