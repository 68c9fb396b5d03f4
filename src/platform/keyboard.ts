import { isPackagedApp, onNativeEvent } from './bridge'

declare module './bridge' {
  interface BridgeEvents {
    /** The keyboard's height in px, 0 when it closes. */
    keyboard: number
  }
}

/** In px. Smaller changes come from the browser's own toolbars. */
const MIN_KEYBOARD_HEIGHT = 120

/**
 * Tells whether the keyboard is open: calls the listener with its height in px, and with 0 when it closes. Returns a
 * function that removes the listener.
 */
export function onKeyboardHeightChange(listener: (height: number) => void): () => void {
  if (isPackagedApp()) return onNativeEvent('keyboard', listener)
  const viewport = window.visualViewport
  if (!viewport) return () => {}

  // Browsers don't report the keyboard's height, but the keyboard makes the viewport smaller. So does zooming in, which
  // the multiplication by `scale` undoes.
  const measureWidth = () => Math.round(viewport.width * viewport.scale)
  const measureHeight = () => Math.round(viewport.height * viewport.scale)
  let lastWidth = measureWidth()
  /** The largest height since the phone was last rotated. */
  let heightWithoutKeyboard = measureHeight()
  let lastKeyboardHeight = 0

  function handleResize() {
    const width = measureWidth()
    const height = measureHeight()
    const isRotated = width !== lastWidth
    lastWidth = width
    heightWithoutKeyboard = isRotated ? height : Math.max(heightWithoutKeyboard, height)

    const hiddenHeight = heightWithoutKeyboard - height
    const keyboardHeight = hiddenHeight > MIN_KEYBOARD_HEIGHT ? hiddenHeight : 0
    if (keyboardHeight === lastKeyboardHeight) return
    lastKeyboardHeight = keyboardHeight
    listener(keyboardHeight)
  }
  viewport.addEventListener('resize', handleResize)
  return () => viewport.removeEventListener('resize', handleResize)
}

/**
 * Tells how much of the window the keyboard covers, so that something can stay visible above it. Calls the listener
 * with the height in px at each change of the visible area. It is 0 if the system has made the window smaller instead.
 * Returns a function that removes the listener.
 */
export function onKeyboardOverlapChange(listener: (overlap: number) => void): () => void {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const handleResize = () => {
    const visibleHeight = viewport.height * viewport.scale
    listener(Math.max(0, Math.round(innerHeight - visibleHeight)))
  }
  viewport.addEventListener('resize', handleResize)
  return () => viewport.removeEventListener('resize', handleResize)
}
