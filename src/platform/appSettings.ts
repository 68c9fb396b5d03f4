import { grantAllMockPermissions } from './androidPermissions'
import { callNative, isPackagedApp } from './bridge'
import { confirmInMockApp } from './browser/mockApps'

declare module './bridge' {
  interface BridgeCalls {
    openAppSettings(): void
  }
}

/** Opens the page of the phone's settings where the user can change the permissions of this app. */
export async function openAppSettings(): Promise<void> {
  if (isPackagedApp()) return callNative('openAppSettings')
  const isAllowed = await confirmInMockApp({
    title: '系统设置 · Velmora',
    text: '权限：相机、电话、照片和媒体内容',
    confirmText: '全部允许',
    cancelText: '返回应用',
  })
  if (!isAllowed) return
  grantAllMockPermissions()
  // Loaded on demand, because most pages that open the settings don't need the album.
  const { setMockAlbumAccess } = await import('./album')
  setMockAlbumAccess('authorized')
}
