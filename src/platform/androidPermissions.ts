import { bridge } from './bridge'
import { dialog } from './feedback'
import { askStandIn } from './standIn'
import { runtimeStorage } from './storage'

/** Android's own question to the member, and its page with this app's settings. */

interface PermissionAnswer {
  granted: string[]
  refused: string[]
  refusedForGood: string[]
}

declare module './bridge' {
  interface BridgeCalls {
    /** With Android's full name, such as "android.permission.CAMERA". */
    requestPermission: { send: string; answer: PermissionAnswer }
    openAppSettings: object
  }
}

export const askAndroid = async (permission: string): Promise<PermissionAnswer> =>
  bridge() ? bridge()!.call('requestPermission', permission) : askBrowser(permission)

export async function openAppSettings(): Promise<void> {
  if (bridge()) return bridge()!.call('openAppSettings', undefined)
  const allowed = await askStandIn({
    title: '系统设置 · Velmora',
    text: '权限：相机、电话、照片和媒体内容',
    confirm: '全部允许',
    cancel: '返回应用',
  })
  if (!allowed) return
  remember(Object.fromEntries(Object.keys(QUESTIONS).map((name) => [name, 'granted'])))
  runtimeStorage.set('albumAccess', 'authorized') // what iOS calls it
}

const QUESTIONS: Record<string, string> = {
  'android.permission.CAMERA': '拍摄照片和录制视频',
  'android.permission.CALL_PHONE': '拨打电话',
  'android.permission.READ_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
  'android.permission.WRITE_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
}
type Past = Record<string, keyof PermissionAnswer>
const past = () => runtimeStorage.get<Past>('permissions') ?? {}
const remember = (answers: Past) => {
  runtimeStorage.set('permissions', { ...past(), ...answers })
}

/** The browser's stand-in asks as Android does: never again after a second refusal. */
async function askBrowser(permission: string): Promise<PermissionAnswer> {
  let answer = past()[permission]
  if (!answer || answer === 'refused') {
    const again = answer === 'refused'
    const { confirmed } = await dialog({
      text: `要允许“Velmora”${QUESTIONS[permission]}吗？`,
      confirmText: '允许',
      cancelText: again ? '拒绝且不再询问' : '拒绝',
      showCancel: true,
    })
    answer = confirmed ? 'granted' : again ? 'refusedForGood' : 'refused'
    remember({ [permission]: answer })
  }
  return { granted: [], refused: [], refusedForGood: [], [answer]: [permission] }
}
