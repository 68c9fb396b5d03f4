import { confirmInMockApp } from './browser/mockApps'
import { callPhone, isPackagedApp } from './bridge'
import { showDialog } from './feedback'
import { runtimeStorage } from './storage'

/** Android's permission prompt, and its page with the settings of this app. */

/** Each list holds names of permissions. Android no longer shows its prompt for those in `refusedForGood`. */
interface PermissionResult {
  granted: string[]
  refused: string[]
  refusedForGood: string[]
}

declare module './bridge' {
  interface BridgeCalls {
    requestPermission(permission: string): PermissionResult
    openAppSettings(): void
  }
}

/** `permission` is Android's full name, such as "android.permission.CAMERA". */
export const requestAndroidPermission = async (permission: string): Promise<PermissionResult> =>
  isPackagedApp() ? callPhone('requestPermission', permission) : mockPermissionPrompt(permission)

export async function openAppSettings(): Promise<void> {
  if (isPackagedApp()) return callPhone('openAppSettings')
  const isAllowed = await confirmInMockApp({
    title: '系统设置 · Velmora',
    text: '权限：相机、电话、照片和媒体内容',
    confirm: '全部允许',
    cancel: '返回应用',
  })
  if (!isAllowed) return
  storeMockDecisions(Object.fromEntries(Object.keys(PERMISSION_PURPOSES).map((name) => [name, 'granted'])))
  runtimeStorage.set('albumAccess', 'authorized') // read by the mock of iOS in album.ts
}

const PERMISSION_PURPOSES: Record<string, string> = {
  'android.permission.CAMERA': '拍摄照片和录制视频',
  'android.permission.CALL_PHONE': '拨打电话',
  'android.permission.READ_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
  'android.permission.WRITE_EXTERNAL_STORAGE': '访问设备上的照片和媒体内容',
}

type Decision = keyof PermissionResult
const getMockDecisions = () => runtimeStorage.get<Record<string, Decision>>('permissions') ?? {}
const storeMockDecisions = (decisions: Record<string, Decision>) => {
  runtimeStorage.set('permissions', { ...getMockDecisions(), ...decisions })
}

/** Like Android, this mock asks again after the first refusal, but never after the second. */
async function mockPermissionPrompt(permission: string): Promise<PermissionResult> {
  const previousDecision = getMockDecisions()[permission]
  let decision = previousDecision
  if (!previousDecision || previousDecision === 'refused') {
    const refusal: Decision = previousDecision === 'refused' ? 'refusedForGood' : 'refused'
    const { confirmed } = await showDialog({
      text: `要允许“Velmora”${PERMISSION_PURPOSES[permission]}吗？`,
      confirmText: '允许',
      cancelText: refusal === 'refusedForGood' ? '拒绝且不再询问' : '拒绝',
      showCancel: true,
    })
    decision = confirmed ? 'granted' : refusal
    storeMockDecisions({ [permission]: decision })
  }
  return { granted: [], refused: [], refusedForGood: [], [decision]: [permission] }
}
