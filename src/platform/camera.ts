import { bridge } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    /** The app's own entry in the system's privacy settings. */
    cameraAccess: { answer: 'authorized' | 'denied' | 'undecided' }
  }
}

/** Whether the member has shut the camera off for this app; not yet asked isn't refused. */
export async function cameraDenied(): Promise<boolean> {
  if (bridge()) return (await bridge()!.call('cameraAccess', undefined)) === 'denied'
  // Not every browser knows this question.
  const answer = await navigator.permissions?.query({ name: 'camera' as PermissionName }).catch(() => undefined)
  return answer?.state === 'denied'
}
