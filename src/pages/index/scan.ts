/*
 * Opens the QR scanner page, or offers the system settings if the camera is denied.
 */
import { push } from '@/navigation'
import { openAppSettings } from '@/platform/androidPermissions'
import { cameraDenied } from '@/platform/camera'
import { showModal } from '@/platform/feedback'
import { requestPermissions } from '@/store/permissions'

export async function openScanner(): Promise<void> {
  // Any other result ends here silently, without the dialog.
  if ((await requestPermissions('CAMERA')) !== 1) return
  // A granted permission alone isn't enough.
  if (!(await cameraDenied())) return void (await push('pages/home/scanQRcode/ScanQRcode'))
  if (
    await showModal({
      title: '无法访问相机',
      texts: '相机权限：用于进行二维码识别，拍照等操作',
      confirmText: '前往系统设置',
    })
  )
    await openAppSettings()
}
