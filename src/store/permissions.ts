import { requestAndroidPermission } from '@/platform/androidPermissions'
import { openAppSettings } from '@/platform/appSettings'
import { showModal } from '@/platform/feedback'
import { getSystemInfo, isIos } from '@/platform/system'
import { permissionExplanations } from './permissionExplanations'

/**
 * The texts for each permission. `explanation` is on screen while Android asks the user. `settingsPrompt` is a dialog
 * that offers the phone's settings after the user has denied the permission permanently.
 */
const permissions = {
  CAMERA: {
    explanation: {
      title: '相机信息授权提示',
      text: '为了实现扫一扫，学习圈上传图片、拍照等操作，需要访问您的拍摄照片和录制权限，您如果拒绝开启，将无法使用上述功能。',
    },
    settingsPrompt: { title: '无法访问相机', texts: '相机权限：用于进行二维码识别，拍照等操作' },
  },
  READ_EXTERNAL_STORAGE: {
    explanation: {
      title: '相册权限授权提示',
      text: '为了实现学习圈上传图片、二维码识别等操作，需要访问您的相册权限，您如果拒绝开启，将无法使用上述功能。',
    },
    settingsPrompt: { title: '无法访问相册', texts: '相册权限：用于在平台进行图片上传和下载存储图片' },
  },
  WRITE_EXTERNAL_STORAGE: {
    explanation: {
      title: '存储空间/照片权限说明',
      text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、发布评论/分享、下载、与客服沟通等场景中读取和写入相册和文件内容。',
    },
    settingsPrompt: { title: '无法访问存储空间', texts: '存储权限：用于保存图片和文件' },
  },
  CALL_PHONE: {
    explanation: {
      title: '电话权限授权提示',
      text: '为了实现用户拨打电话，联系客服或者平台，需要访问您的电话权限，您如果拒绝开启，将无法使用上述功能',
    },
    settingsPrompt: { title: '无法访问电话', texts: '用于用户拨打电话，联系客服或平台' },
  },
}
type Permission = keyof typeof permissions

/** The results of `requestPermissions`. */
export const PERMISSION = {
  GRANTED: 1,
  DENIED: 0,
  /** Android won't ask the user again. Only the phone's settings can change that. */
  DENIED_FOR_GOOD: -1,
} as const
type PermissionResult = (typeof PERMISSION)[keyof typeof PERMISSION]

/**
 * Permissions that the user has granted or denied permanently since the app started. Android doesn't ask for them
 * again, so there is nothing to explain.
 */
const decidedPermissions = new Set<Permission>()

/**
 * Asks the user for a permission, unless they have already decided. If it is denied permanently, the user is offered
 * the phone's settings. iOS asks by itself when a permission is first needed, so there the result is always `GRANTED`.
 */
export async function requestPermissions(name: Permission): Promise<PermissionResult> {
  if (isIos() || (await isNotNeeded(name))) return PERMISSION.GRANTED
  const { explanation } = permissions[name]
  const isExplained = !decidedPermissions.has(name)
  if (isExplained) permissionExplanations.push(explanation)
  const result = await askAndroid(name)
  if (result === PERMISSION.DENIED) decidedPermissions.delete(name)
  else decidedPermissions.add(name)
  if (result === PERMISSION.DENIED_FOR_GOOD) void offerSettings(name)
  if (isExplained) permissionExplanations.splice(permissionExplanations.indexOf(explanation), 1)
  return result
}

/** Tells the user what doesn't work without the permission, and opens the phone's settings if they want to. */
export async function offerSettings(name: Permission, texts = permissions[name].settingsPrompt.texts) {
  const isAccepted = await showModal({ ...permissions[name].settingsPrompt, texts, confirmText: '前往系统设置' })
  if (isAccepted) await openAppSettings()
}

/**
 * From this Android version on, apps may use pictures that the user picks, and save pictures, without a permission. A
 * request for it would be denied permanently.
 */
const NOT_NEEDED_SINCE: Partial<Record<Permission, number>> = { READ_EXTERNAL_STORAGE: 13, WRITE_EXTERNAL_STORAGE: 13 }

async function isNotNeeded(name: Permission): Promise<boolean> {
  const firstVersion = NOT_NEEDED_SINCE[name]
  if (firstVersion === undefined) return false
  const { system } = await getSystemInfo()
  const androidVersion = /Android (\d+)/.exec(system)?.[1]
  return Number(androidVersion) >= firstVersion
}

async function askAndroid(name: Permission): Promise<PermissionResult> {
  try {
    const { granted, refused, refusedForGood } = await requestAndroidPermission(`android.permission.${name}`)
    if (refusedForGood.length) return PERMISSION.DENIED_FOR_GOOD
    if (refused.length) return PERMISSION.DENIED
    return granted.length ? PERMISSION.GRANTED : PERMISSION.DENIED_FOR_GOOD
  } catch {
    return PERMISSION.DENIED_FOR_GOOD
  }
}
