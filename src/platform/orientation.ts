import { callPhone, isPackagedApp } from './bridge'

/** `any` lets the screen turn with the phone. */
type Orientation = 'portrait-primary' | 'landscape-primary' | 'any'

declare module './bridge' {
  interface BridgeCalls {
    lockOrientation(orientation: Orientation): void
  }
}

/** TypeScript's types lack this method. */
type LockableScreen = ScreenOrientation & { lock?(orientation: Orientation): Promise<void> }

/** The orientation stays until the next call, or until the app ends. */
export async function lockOrientation(orientation: Orientation): Promise<void> {
  if (isPackagedApp()) return callPhone('lockOrientation', orientation)
  const browserScreen = screen.orientation as LockableScreen | undefined
  // Browsers reject this unless an element is in full screen.
  await browserScreen?.lock?.(orientation).catch(() => undefined)
}
