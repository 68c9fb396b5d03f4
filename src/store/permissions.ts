import { requestAndroidPermission } from '@/platform/androidPermissions'
import { openAppSettings } from '@/platform/appSettings'
import { showModal } from '@/platform/feedback'
import { getSystemInfo, isIos } from '@/platform/system'
import { permissionExplanations } from './permissionExplanations'
import { PERMISSION_TEXTS, type PermissionName } from './permissionTexts'

/** The results of `requestPermissions`. */
export const PERMISSION_RESULT = {
  GRANTED: 1,
  DENIED: 0,
  /** Android won't ask the user again. Only the phone's settings can change that. */
  DENIED_FOR_GOOD: -1,
} as const
type PermissionResult = (typeof PERMISSION_RESULT)[keyof typeof PERMISSION_RESULT]

/**
 * Permissions that the user has granted or denied permanently since the app started. Android doesn't ask for them
 * again, so there is nothing to explain.
 */
const decidedPermissions = new Set<PermissionName>()

/**
 * Requests a permission. Android asks the user only if they haven't decided yet. If the permission is denied
 * permanently, the user is offered the phone's settings. iOS asks by itself when a permission is first needed, so there
 * the result is always `GRANTED`.
 */
export async function requestPermissions(name: PermissionName): Promise<PermissionResult> {
  if (isIos() || (await isAllowedWithoutAsking(name))) return PERMISSION_RESULT.GRANTED
  const result = decidedPermissions.has(name) ? await askAndroid(name) : await askWithExplanation(name)
  if (result === PERMISSION_RESULT.DENIED) decidedPermissions.delete(name)
  else decidedPermissions.add(name)
  if (result === PERMISSION_RESULT.DENIED_FOR_GOOD) void offerSettings(name)
  return result
}

/** Tells the user what doesn't work without the permission, and opens the phone's settings if they want to. */
export async function offerSettings(name: PermissionName, text = PERMISSION_TEXTS[name].settingsPrompt.text) {
  const { title } = PERMISSION_TEXTS[name].settingsPrompt
  const isAccepted = await showModal({ title, texts: text, confirmText: '前往系统设置' })
  if (isAccepted) await openAppSettings()
}

/**
 * From this Android version on, apps may use pictures that the user picks, and save pictures, without a permission. A
 * request for it would be denied permanently.
 */
const ALLOWED_SINCE_ANDROID: Partial<Record<PermissionName, number>> = {
  READ_EXTERNAL_STORAGE: 13,
  WRITE_EXTERNAL_STORAGE: 13,
}

async function isAllowedWithoutAsking(name: PermissionName): Promise<boolean> {
  const firstVersion = ALLOWED_SINCE_ANDROID[name]
  if (firstVersion === undefined) return false
  const { system } = await getSystemInfo()
  const androidVersion = /Android (\d+)/.exec(system)?.[1]
  return Number(androidVersion) >= firstVersion
}

async function askWithExplanation(name: PermissionName): Promise<PermissionResult> {
  const { explanation } = PERMISSION_TEXTS[name]
  permissionExplanations.push(explanation)
  const result = await askAndroid(name)
  permissionExplanations.splice(permissionExplanations.indexOf(explanation), 1)
  return result
}

/** If the request fails, the settings are the only way left for the user, as after a permanent denial. */
async function askAndroid(name: PermissionName): Promise<PermissionResult> {
  try {
    const { granted, refused, refusedForGood } = await requestAndroidPermission(`android.permission.${name}`)
    if (refusedForGood.length) return PERMISSION_RESULT.DENIED_FOR_GOOD
    if (refused.length) return PERMISSION_RESULT.DENIED
    return granted.length ? PERMISSION_RESULT.GRANTED : PERMISSION_RESULT.DENIED_FOR_GOOD
  } catch {
    return PERMISSION_RESULT.DENIED_FOR_GOOD
  }
}
