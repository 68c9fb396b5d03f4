import { requestAndroidPermission } from '@/platform/androidPermissions'
import { openAppSettings } from '@/platform/appSettings'
import { showModal } from '@/platform/feedback'
import { getSystemInfo, isIos } from '@/platform/system'
import { undefinedOnError } from '@/utils/wait'
import { showExplanation } from './permissionExplanations'
import { PERMISSION_TEXTS, type PermissionName } from './permissionTexts'

/** The results of `requestPermission`. */
export const PERMISSION_RESULT = {
  GRANTED: 1,
  /** Android asks the user again when the permission is next requested. */
  DENIED: 0,
  /** Android won't ask the user again. Only the phone's settings can change that. */
  DENIED_PERMANENTLY: -1,
} as const
type PermissionResult = (typeof PERMISSION_RESULT)[keyof typeof PERMISSION_RESULT]

/**
 * Permissions that the user has granted or denied permanently since the app started. Android doesn't ask for them
 * again, so there is nothing to explain.
 */
const settledPermissions = new Set<PermissionName>()

/**
 * Requests one permission. Android asks the user unless they have granted it or denied it permanently. After a
 * permanent denial, the app offers to open the phone's settings. iOS asks by itself when a permission is first needed,
 * so there the result is always `GRANTED`.
 */
export async function requestPermission(name: PermissionName): Promise<PermissionResult> {
  if (isIos() || (await isAllowedWithoutAsking(name))) return PERMISSION_RESULT.GRANTED
  const result = settledPermissions.has(name) ? await askAndroid(name) : await askWithExplanation(name)
  // A settled permission can be denied after all, if the user has reset it in the phone's settings.
  if (result === PERMISSION_RESULT.DENIED) settledPermissions.delete(name)
  else settledPermissions.add(name)
  if (result === PERMISSION_RESULT.DENIED_PERMANENTLY) void offerSettings(name)
  return result
}

/** Tells the user what doesn't work without the permission, and opens the phone's settings if they want to. */
export async function offerSettings(name: PermissionName, text = PERMISSION_TEXTS[name].settingsPrompt.text) {
  const { title } = PERMISSION_TEXTS[name].settingsPrompt
  const isAccepted = await showModal({ title, texts: text, confirmText: '前往系统设置' })
  if (isAccepted) await openAppSettings()
}

/**
 * The Android versions since which apps don't need a permission to save pictures, or to use those that the user picks.
 * Newer versions would deny the request permanently.
 */
const UNNEEDED_SINCE_ANDROID: Partial<Record<PermissionName, number>> = {
  READ_EXTERNAL_STORAGE: 13,
  WRITE_EXTERNAL_STORAGE: 13,
}

async function isAllowedWithoutAsking(name: PermissionName): Promise<boolean> {
  const firstVersion = UNNEEDED_SINCE_ANDROID[name]
  if (firstVersion === undefined) return false
  const { system } = await getSystemInfo()
  const androidVersion = /Android (\d+)/.exec(system)?.[1]
  return Number(androidVersion) >= firstVersion
}

async function askWithExplanation(name: PermissionName): Promise<PermissionResult> {
  const hideExplanation = showExplanation(PERMISSION_TEXTS[name].explanation)
  const result = await askAndroid(name)
  hideExplanation()
  return result
}

const RESULT_BY_ANSWER = {
  granted: PERMISSION_RESULT.GRANTED,
  refused: PERMISSION_RESULT.DENIED,
  refusedForGood: PERMISSION_RESULT.DENIED_PERMANENTLY,
}

async function askAndroid(name: PermissionName): Promise<PermissionResult> {
  const answer = await undefinedOnError(requestAndroidPermission(`android.permission.${name}`))
  // If the request has failed, the user can only grant the permission in the settings, as after a permanent denial.
  return answer ? RESULT_BY_ANSWER[answer] : PERMISSION_RESULT.DENIED_PERMANENTLY
}

// The platform's name for this function.
export { requestPermission as requestPermissions }
