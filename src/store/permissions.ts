import { askAndroid, openAppSettings } from '@/platform/androidPermissions'
import { showModal } from '@/platform/feedback'
import { isIos, systemInfo } from '@/platform/system'
import { explanations } from './explanations'

/** Why the app asks, before it asks; and what is missing once Android asks no more. */
const permissions = {
  CAMERA: {
    why: {
      title: '相机信息授权提示',
      text: '为了实现扫一扫，学习圈上传图片、拍照等操作，需要访问您的拍摄照片和录制权限，您如果拒绝开启，将无法使用上述功能。',
    },
    missing: { title: '无法访问相机', texts: '相机权限：用于进行二维码识别，拍照等操作' },
  },
  READ_EXTERNAL_STORAGE: {
    why: {
      title: '相册权限授权提示',
      text: '为了实现学习圈上传图片、二维码识别等操作，需要访问您的相册权限，您如果拒绝开启，将无法使用上述功能。',
    },
    missing: { title: '无法访问相册', texts: '相册权限：用于在平台进行图片上传和下载存储图片' },
  },
  WRITE_EXTERNAL_STORAGE: {
    why: {
      title: '存储空间/照片权限说明',
      text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、发布评论/分享、下载、与客服沟通等场景中读取和写入相册和文件内容。',
    },
    missing: { title: '无法访问存储空间', texts: '存储权限：用于保存图片和文件' },
  },
  CALL_PHONE: {
    why: {
      title: '电话权限授权提示',
      text: '为了实现用户拨打电话，联系客服或者平台，需要访问您的电话权限，您如果拒绝开启，将无法使用上述功能',
    },
    missing: { title: '无法访问电话', texts: '用于用户拨打电话，联系客服或平台' },
  },
}
type Permission = keyof typeof permissions

/** Granted or refused for good: Android asks no more, so nothing needs an explanation. Forgotten with each launch. */
const settled = new Set<Permission>()

/** Since Android 13 nobody is asked for what they pick or save themselves; a request would be refused for good. */
const FREE_SINCE: Partial<Record<Permission, number>> = { READ_EXTERNAL_STORAGE: 13, WRITE_EXTERNAL_STORAGE: 13 }
async function isFree(name: Permission) {
  const since = FREE_SINCE[name]
  return since !== undefined && Number(/Android (\d+)/.exec((await systemInfo()).system)?.[1]) >= since
}

/**
 * Answers 1 when the app may, 0 after a refusal, -1 after one for good, when the member is also shown the way to the settings.
 * iOS asks by itself at the first use, so there the answer is 1.
 */
export async function requestPermissions(name: Permission): Promise<1 | 0 | -1> {
  if (isIos() || (await isFree(name))) return 1
  const { why } = permissions[name]
  const explained = !settled.has(name)
  if (explained) explanations.push(why)
  const result = await ask(name)
  if (result === 0) settled.delete(name)
  else settled.add(name)
  if (result === -1) void offerSettings(name)
  if (explained) explanations.splice(explanations.indexOf(why), 1)
  return result
}

/** Says what is missing without the permission, and leads to the system's settings. */
export async function offerSettings(name: Permission, texts = permissions[name].missing.texts) {
  if (await showModal({ ...permissions[name].missing, texts, confirmText: '前往系统设置' })) await openAppSettings()
}

async function ask(name: Permission): Promise<1 | 0 | -1> {
  try {
    const { granted, refused, refusedForGood } = await askAndroid(`android.permission.${name}`)
    return refusedForGood.length ? -1 : refused.length ? 0 : granted.length ? 1 : -1
  } catch {
    return -1
  }
}
