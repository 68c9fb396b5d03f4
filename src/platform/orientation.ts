import { bridge } from './bridge'

/** `any` leaves the screen to the member's hand. */
type Orientation = 'portrait-primary' | 'landscape-primary' | 'any'

declare module './bridge' {
  interface BridgeCalls {
    lockOrientation: { send: Orientation }
  }
}

type Lockable = ScreenOrientation & { lock?(to: Orientation): Promise<void> }

/** Lasts until the app ends or somebody sets another one. */
export async function lockOrientation(to: Orientation): Promise<void> {
  if (bridge()) return bridge()!.call('lockOrientation', to)
  // Browsers turn only what fills the screen, and refuse everything else.
  await (screen.orientation as Lockable | undefined)?.lock?.(to).catch(() => undefined)
}
