import { callNative, isPackagedApp } from './bridge'

declare module './bridge' {
  interface BridgeCalls {
    /** What the system's privacy settings say about this app. */
    cameraAccess(): 'authorized' | 'denied' | 'undecided'
  }
}

/** Whether the user has denied access to the camera. False if they haven't been asked yet. */
export async function isCameraAccessDenied(): Promise<boolean> {
  if (isPackagedApp()) {
    const access = await callNative('cameraAccess')
    return access === 'denied'
  }
  // Some browsers can't query this permission. They ask the user when the camera starts.
  const status = await navigator.permissions?.query({ name: 'camera' as PermissionName }).catch(() => undefined)
  return status?.state === 'denied'
}
