/**
 * The on-screen keyboard. `onKeyboardHeightChange` tells how high it is. `onKeyboardOverlapChange` tells how much of
 * the page it covers, which is nothing if the system makes the window smaller. So use the second one to place something
 * above the keyboard.
 */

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
 * Calls the listener with the keyboard's height in px when it opens, and with 0 when it closes. Returns a function that
 * removes the listener.
 */
export const onKeyboardHeightChange = (listener: (height: number) => void): (() => void) =>
  isPackagedApp() ? onNativeEvent('keyboard', listener) : watchViewportHeight(listener)

/** Browsers don't report the keyboard's height, but the keyboard makes the visible part of the page smaller. */
function watchViewportHeight(listener: (keyboardHeight: number) => void): () => void {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const measureWidth = () => Math.round(viewport.width * viewport.scale)
  const measureHeight = () => Math.round(getUnzoomedHeight(viewport))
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

/** Zooming in makes the viewport smaller, too. Multiplying by the scale removes this effect. */
const getUnzoomedHeight = (viewport: VisualViewport) => viewport.height * viewport.scale

/**
 * Calls the listener at each change of the visible area, with the height in px that the keyboard covers. Returns a
 * function that removes the listener.
 */
export function onKeyboardOverlapChange(listener: (overlap: number) => void): () => void {
  const viewport = window.visualViewport
  if (!viewport) return () => {}
  const handleResize = () => {
    listener(Math.max(0, Math.round(innerHeight - getUnzoomedHeight(viewport))))
  }
  viewport.addEventListener('resize', handleResize)
  return () => viewport.removeEventListener('resize', handleResize)
}
