import { callNative, isPackagedApp } from './bridge'

/** `any` lets the screen turn with the phone. */
type Orientation = 'portrait-primary' | 'landscape-primary' | 'any'

declare module './bridge' {
  interface BridgeCalls {
    lockOrientation(orientation: Orientation): void
  }
}

/** TypeScript's types lack this method. */
type LockableScreen = ScreenOrientation & { lock?(orientation: Orientation): Promise<void> }

/** Turns the screen, and keeps it that way until the next call or until the app ends. */
export async function lockOrientation(orientation: Orientation): Promise<void> {
  if (isPackagedApp()) return callNative('lockOrientation', orientation)
  const browserScreen = screen.orientation as LockableScreen | undefined
  // Browsers reject this unless an element is in full screen. The page then stays as it is.
  await browserScreen?.lock?.(orientation).catch(() => undefined)
}
