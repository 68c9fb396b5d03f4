import { getCurrentPath, push } from '@/navigation'
import { HOME_PAGE } from '@/navigation/appConfig'
import { openAppSettings } from '@/platform/appSettings'
import { isCameraAccessDenied } from '@/platform/camera'
import { showModal } from '@/platform/feedback'
import { PERMISSION_RESULT, requestPermission } from '@/store/permissions'

/** Opens the page that scans QR codes. If the phone denies the app its camera, a dialog leads to the settings. */
export async function openScanner(): Promise<void> {
  // The home tab loads this file when the user taps the button. Meanwhile, they may have left the tab.
  const hasUserLeft = getCurrentPath() !== HOME_PAGE
  if (hasUserLeft) return
  const permission = await requestPermission('CAMERA')
  if (permission !== PERMISSION_RESULT.GRANTED) return
  // On iOS, the permission always counts as granted. Only this check notices that the user has denied the access.
  const isDenied = await isCameraAccessDenied()
  if (!isDenied) {
    await push('pages/home/scanQRcode/ScanQRcode')
    return
  }
  const wantsSettings = await showModal({
    title: '无法访问相机',
    texts: '相机权限：用于进行二维码识别，拍照等操作',
    confirmText: '前往系统设置',
  })
  if (wantsSettings) await openAppSettings()
}
